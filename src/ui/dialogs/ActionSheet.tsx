import type { ReactNode } from 'react'
import type { BehaviorSubject } from 'rxjs'
import { useSubject } from '@/core/useSubject'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ActionSheet.module.css'
import { showAppBottomSheet } from './AppBottomSheet'

interface ActionSheetOption {
  title: string
  titleColor?: string
}

/** A setting with a switch. Its value may also be changed elsewhere. */
interface SwitchSetting {
  title: string
  isOn: BehaviorSubject<boolean>
}

/** The menus that rise from the bottom, with 取消 under them. */
export const ActionSheet = {
  /** Calls `onSelect` after the sheet has closed, with the index of the option. */
  showOptions<Option extends ActionSheetOption>(options: Option[], onSelect?: (index: number, option: Option) => void) {
    present((close) =>
      options.map((option, index) => (
        <DebouncedTapArea
          key={option.title}
          className={styles.option}
          style={{ color: option.titleColor }}
          onTap={() => {
            close()
            onSelect?.(index, option)
          }}
        >
          {option.title}
        </DebouncedTapArea>
      )),
    )
  },

  /** Stays open, so that several can be changed. */
  showShareSettings<Setting extends SwitchSetting>(settings: Setting[], onChange?: (setting: Setting) => void) {
    present(() =>
      settings.map((setting) => (
        <SettingRow key={setting.title} setting={setting} onChange={() => onChange?.(setting)} />
      )),
    )
  },
}

function present(rows: (close: () => void) => ReactNode) {
  showAppBottomSheet(
    (close) => (
      <div className={styles.panel}>
        <div className={styles.rows}>{rows(close)}</div>
        <button type="button" className={styles.cancel} onClick={close}>
          取消
        </button>
      </div>
    ),
    { label: '请选择' },
  )
}

function SettingRow({ setting: { title, isOn }, onChange }: { setting: SwitchSetting; onChange: () => void }) {
  const value = useSubject(isOn, (now) => now)
  const flip = () => {
    isOn.next(!value)
    onChange()
  }
  return <SwitchRow title={title} value={value} onChange={flip} />
}

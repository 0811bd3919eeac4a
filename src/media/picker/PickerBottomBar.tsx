import styles from './PickerBottomBar.module.css'
import { PickerTexts } from './PickerOptions'

interface PickerBottomBarProps {
  count: number
  /** How many files of the phone's album have been copied into the library. */
  progress?: { done: number; total: number }
  onPreview: () => void
}

export function PickerBottomBar({ count, progress, onPreview }: PickerBottomBarProps) {
  return (
    <div className={styles.bar}>
      <button type="button" disabled={count === 0 || Boolean(progress)} onClick={onPreview}>
        {PickerTexts.previewLabel(count)}
      </button>
      {progress && <span role="status">{`正在导入 ${progress.done + 1}/${progress.total}`}</span>}
    </div>
  )
}

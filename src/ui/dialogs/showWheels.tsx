import { PickerView } from 'antd-mobile'
import sheet from './AppBottomSheet.module.css'
import { showOverlay } from './showOverlay'
import styles from './showWheels.module.css'

type Wheel = (string | { label: string; value: string })[]

interface WheelsOptions {
  title?: string
  /** From left to right. A function where a wheel follows from what those before it show. */
  wheels: Wheel[] | ((shown: readonly (string | undefined)[]) => Wheel[])
  /** What they show at first. Each begins at its head if left out. */
  start?: string[]
  /** For short texts: the wheels stand close together. */
  isNarrow?: boolean
}

/** Lets choose on wheels that turn. Gives what they show at 确定, leaving out empty ones, and nothing after any other end. */
export function showWheels({ title, wheels, start, isNarrow }: WheelsOptions): Promise<string[] | undefined> {
  return new Promise((resolve) => {
    let shown = start ?? []
    const columns =
      typeof wheels === 'function'
        ? (values: unknown[]) => wheels(values.map((value) => (typeof value === 'string' ? value : undefined)))
        : wheels
    showOverlay(
      (close) => (
        <div className={`${sheet.sheet} ${styles.sheet}`}>
          <div className={styles.bar}>
            <button type="button" className={styles.action} onClick={close}>
              取消
            </button>
            {title && <h2 className={styles.title}>{title}</h2>}
            <button
              type="button"
              className={styles.action}
              onClick={() => {
                resolve(shown)
                close()
              }}
            >
              确定
            </button>
          </div>
          <PickerView
            className={`${styles.wheels} ${isNarrow ? styles.narrow : ''}`}
            columns={columns}
            defaultValue={start}
            mouseWheel
            onChange={(values) => {
              shown = values.filter((value) => typeof value === 'string')
            }}
          />
        </div>
      ),
      { label: title ?? '请选择', closesOnTap: 'outside', onClosed: () => resolve(undefined) },
    )
  })
}

import { PickerView } from 'antd-mobile'
import sheet from './AppBottomSheet.module.css'
import { showOverlay } from './showOverlay'
import styles from './showWheels.module.css'

type Wheel = (string | { label: string; value: string })[]

interface WheelGroup {
  /** From left to right. A function where the options of a wheel depend on the values of those before it. */
  wheels: Wheel[] | ((shown: readonly (string | undefined)[]) => Wheel[])
  /** The initial values. Left out, each wheel begins with its first option. */
  start?: string[]
}

interface WheelLook {
  title?: string
  /** For short texts: the wheels stand close together. */
  isNarrow?: boolean
  /** For a few texts: low, with 确定 alone above them. The title is only read out. */
  isShort?: boolean
  /** For long lists: 400 high with the bar above them. */
  isTall?: boolean
}

interface WheelOptions extends WheelLook, WheelGroup {
  /** What the wheels are for, where the title does not say it. */
  label?: string
}

/** Opens picker wheels. Resolves with their values after 确定, without those of empty wheels, and with undefined when closed otherwise. */
export async function showWheels({ label, wheels, start, ...look }: WheelOptions): Promise<string[] | undefined> {
  return (await showWheelSheet(look, [{ label, wheels, start }]))?.[0]
}

interface RangeOptions extends WheelLook {
  /** What the two stand for: 开始日期, 结束日期. */
  labels: [from: string, to: string]
  wheels: WheelGroup['wheels']
  start: [from: string[], to: string[]]
}

/** Opens picker wheels for a range: two groups with the same options, one above the other. */
export async function showRangeWheels({ labels, wheels, start, ...look }: RangeOptions) {
  const groups = labels.map((label, place) => ({ label, wheels, start: start[place] }))
  return (await showWheelSheet(look, groups)) as [from: string[], to: string[]] | undefined
}

function showWheelSheet({ title, isNarrow, isShort, isTall }: WheelLook, groups: (WheelGroup & { label?: string })[]) {
  return new Promise<string[][] | undefined>((resolve) => {
    const shown = groups.map(({ start }) => start ?? [])
    showOverlay(
      (close) => (
        <div className={`${sheet.sheet} ${styles.sheet}`}>
          <div className={styles.bar}>
            {!isShort && (
              <button type="button" className={styles.action} onClick={close}>
                取消
              </button>
            )}
            {title && !isShort && <h2 className={styles.title}>{title}</h2>}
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
          {groups.map(({ label, wheels, start }, place) => (
            <section key={label ?? ''} aria-label={label}>
              {label && <h3 className={styles.label}>{label}</h3>}
              <PickerView
                className={[
                  styles.wheels,
                  isNarrow && styles.narrow,
                  isShort && styles.short,
                  isTall && styles.tall,
                  groups.length > 1 && styles.low,
                ]
                  .filter(Boolean)
                  .join(' ')}
                columns={typeof wheels === 'function' ? (values) => wheels(values.map(textOf)) : wheels}
                defaultValue={start}
                mouseWheel
                onChange={(values) => {
                  shown[place] = values.filter((value) => typeof value === 'string')
                }}
              />
            </section>
          ))}
        </div>
      ),
      { label: title ?? '请选择', closesOnTap: 'outside', onClosed: () => resolve(undefined) },
    )
  })
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

import type { ReactNode } from 'react'
import styles from './LoadingDialog.module.css'
import { type Overlay, showOverlay } from './showOverlay'

let shown: Overlay | undefined

/**
 * Blocks the page during a request that cannot be undone. Back does not close the box, because the request would go on
 * unseen. There is one box at a time.
 */
export const LoadingDialog = {
  show(text = '正在加载...') {
    shown ??= showOverlay(() => <LoadingBox text={text} />, {
      label: text,
      scrim: 'none',
      staysOnBack: () => true,
      onClosed: () => {
        shown = undefined
      },
    })
  },

  /** Call it together with what opens next, without an `await` between: the browser's history would go back first. */
  hide() {
    shown?.close()
  },
}

interface LoadingBoxProps {
  text: string | undefined
  /** What stands over the text instead of the spinner. */
  icon?: ReactNode
}

/** The small white box that tells how some work goes. */
export function LoadingBox({
  text,
  icon = <Spinner size={36} stroke={4} className={styles.spinner} />,
}: LoadingBoxProps) {
  return (
    <div className={styles.box} role="status">
      {icon}
      {text}
    </div>
  )
}

/**
 * The spinner in the middle of a page or a picture that loads. It appears after a moment, so that a quick answer shows none;
 * `atOnce` leaves out that delay.
 */
export function SmallSpinner({ atOnce = false }: { atOnce?: boolean }) {
  return (
    <span className={`${styles.centre} ${atOnce ? '' : styles.late}`}>
      <Spinner size={24} stroke={2} className={styles.small} />
    </span>
  )
}

interface SpinnerProps {
  size: number
  stroke: number
  className: string | undefined
}

function Spinner({ size, stroke, className }: SpinnerProps) {
  const circle = { cx: size / 2, cy: size / 2, r: (size - stroke) / 2, strokeWidth: stroke }
  return (
    <svg viewBox={`0 0 ${size} ${size}`} className={className} role="img" aria-label="加载中">
      <circle {...circle} className={styles.track} />
      <circle {...circle} pathLength="100" strokeDasharray="28 72" />
    </svg>
  )
}

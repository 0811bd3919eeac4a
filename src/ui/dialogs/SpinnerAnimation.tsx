import type { AnimationEvent } from 'react'
import styles from './SpinnerAnimation.module.css'
import { showOverlay } from './showOverlay'

const blades = [0, 60, 120, 180, 240, 300]

/** The shutter that closes and opens over the blurred app when the user changes between customer and photographer mode. */
export const SpinnerAnimation = {
  show(onFinished?: () => void) {
    const end = (close: () => void) => {
      close()
      onFinished?.()
    }
    showOverlay((close) => <Shutter onFinished={() => end(close)} />, {
      label: '正在切换',
      scrim: 'none',
      // The caller's next step waits for the end.
      staysOnBack: () => true,
    })
  },
}

/**
 * Six wedges tile the lens around its opening. Each slides along the line to its own corner of the opening, so that they
 * never overlap.
 */
function Shutter({ onFinished }: { onFinished: () => void }) {
  // `animationend` of the blades bubbles up to here, too.
  const end = ({ target, currentTarget }: AnimationEvent) => {
    if (target === currentTarget) onFinished()
  }
  return (
    <div className={styles.layer}>
      <svg viewBox="-50 -50 100 100" className={styles.lens} aria-hidden="true">
        <clipPath id="lens">
          <circle r="40" />
        </clipPath>
        <circle r="40" className={styles.glass} />
        <g clipPath="url(#lens)">
          <g className={styles.turning} onAnimationEnd={end}>
            {blades.map((angle) => (
              <g key={angle} transform={`rotate(${angle})`}>
                <path d="M0 0 58 100H-58Z" className={styles.blade} />
              </g>
            ))}
          </g>
        </g>
        <circle r="43" className={styles.ring} />
      </svg>
    </div>
  )
}

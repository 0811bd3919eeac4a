import { CloseOutline, RedoOutline } from 'antd-mobile-icons'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { rem } from '@/ui/rem'
import styles from './RefreshHeaderView.module.css'

export type RefreshPhase = 'pulled' | 'refreshing' | 'failed' | 'done'

interface RefreshHeaderViewProps {
  phase: RefreshPhase
  /** How far the list has been pulled down, in px of the design. */
  extent: number
  /** A finger holds it, so it moves without a transition. */
  isHeld?: boolean
  /** Where the list begins, in real pixels. */
  top?: number
}

/** Above a list: a drop that stretches with the pull, then a spinner, or a word that it failed. */
export function RefreshHeaderView({ phase, extent, isHeld = false, top = 0 }: RefreshHeaderViewProps) {
  return (
    <div className={styles.header} data-held={isHeld ? '' : undefined} style={{ top, height: rem(extent) }}>
      {phase === 'pulled' && <PullDropPainter pull={Math.max(extent - dropHeight, 0)} />}
      {phase === 'refreshing' && <SmallSpinner atOnce />}
      {phase === 'failed' && (
        <p className={styles.failed} role="alert">
          <CloseOutline fontSize={rem(24)} />
          加载失败
        </p>
      )}
    </div>
  )
}

/** From here on the drop stretches. */
const dropHeight = 44

function PullDropPainter({ pull }: { pull: number }) {
  return (
    <div className={styles.drop}>
      <svg viewBox="0 0 24 60" aria-hidden="true">
        <circle cx="12" cy="20" r="12" />
        <path d={tail(pull)} />
      </svg>
      <RedoOutline className={styles.arrow} />
    </div>
  )
}

/** Hangs below the drop's circle: the further it is pulled, the longer and narrower. */
function tail(pull: number): string {
  const left = 0.2 * pull
  const right = 24 - left
  const [bend, end] = [20 + pull / 5, 20 + pull]
  return [
    'M0 20',
    `C0 20 ${left / 2} ${bend} ${left} ${end}`,
    `A${left / 2} ${left / 2} 0 0 0 ${right} ${end}`,
    `C${right} ${end} ${24 - left / 2} ${bend} 24 20Z`,
  ].join('')
}

import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import styles from './PopupOverlays.module.css'
import { showOverlay } from './showOverlay'

interface TimedNoticeOptions {
  /** In milliseconds. */
  time?: number
  onEnd?: () => void
}

export const PopupOverlays = {
  /** Offers to copy something; the caller does it. `top` is where the popup points, in px of the screen. */
  showCopyMenu(top: number, onCopy?: () => void) {
    const copy = (close: () => void) => {
      close()
      onCopy?.()
    }
    showOverlay((close) => <CopyMenu top={top} onCopy={() => copy(close)} />, {
      label: '拷贝',
      scrim: 'none',
      closesOnTap: 'anywhere',
    })
  },

  /**
   * A view over the dimmed app that closes after `time`. Taps and Back do not close it, because the caller's next step waits
   * for its end.
   */
  showTimedNotice(view: ReactNode, { time = 700, onEnd }: TimedNoticeOptions = {}) {
    let hasEnded = false
    const notice = showOverlay(() => view, {
      staysOnBack: () => true,
      onClosed: () => hasEnded && onEnd?.(),
    })
    setTimeout(() => {
      hasEnded = true
      notice.close()
    }, time)
  },
}

function CopyMenu({ top, onCopy }: { top: number; onCopy: () => void }) {
  return (
    <button type="button" data-small className={styles.copyMenu} style={{ top }} onClick={onCopy}>
      <img src={AppImages.blackArrow} alt="" className={styles.arrow} />
      <span className={styles.copy}>拷贝</span>
    </button>
  )
}

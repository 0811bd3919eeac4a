import { CheckCircleFill, ExclamationCircleFill } from 'antd-mobile-icons'
import { LoadingBox } from './LoadingDialog'
import styles from './StatusDialog.module.css'
import { type Overlay, showOverlay } from './showOverlay'

export enum LoadState {
  loading,
  completed,
  failed,
}

export interface LoadingMessage {
  text: string
  state: LoadState
}

/** Called when the box has closed: whether the work has succeeded, undefined when it ended without a word. */
type OnClosed = (succeeded: boolean | undefined) => void

interface StatusBox {
  overlay: Overlay
  /** Its work has ended: it shows the last text, or closes. */
  isDone: boolean
  succeeded?: boolean
}

const lastTextTime = 2000

let shown: StatusBox | undefined

/**
 * The box over the page that tells how a piece of work goes, and then how it ended.
 *
 * Back leaves it alone while it loads: the work goes on, and would be started a second time. The last text stays its time
 * even when its page has gone; but then nobody is left to be told by `onClosed`.
 */
export const StatusDialog = {
  show(message?: LoadingMessage, onClosed?: OnClosed) {
    shown?.overlay.close()
    let isWaitedFor = true
    const overlay = showOverlay(() => drawing(message), {
      label: message?.text,
      scrim: 'none',
      staysOnBack: () => !box.isDone,
      onPageGone: () => {
        isWaitedFor = false
        return box.isDone
      },
      onClosed: () => {
        if (shown === box) shown = undefined
        if (box.isDone && isWaitedFor) onClosed?.(box.succeeded)
      },
    })
    const box: StatusBox = { overlay, isDone: false }
    shown = box
  },

  /** Shows the last text for two seconds, then closes; without a text, at once. */
  close(message?: LoadingMessage) {
    const box = shown
    if (!box || box.isDone) return
    box.isDone = true
    if (!message?.text) {
      box.overlay.close()
      return
    }
    box.succeeded = message.state === LoadState.completed
    box.overlay.update(drawing(message))
    setTimeout(box.overlay.close, lastTextTime)
  },
}

const drawing = (message: LoadingMessage | undefined) => (
  <LoadingBox text={message?.text} icon={message && icons[message.state]} />
)

const icons = {
  [LoadState.loading]: undefined,
  [LoadState.completed]: <CheckCircleFill className={styles.completed} />,
  [LoadState.failed]: <ExclamationCircleFill className={styles.failed} />,
}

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

/** Called when the box has closed: whether the work has succeeded, or undefined when `close` had no text. */
type OnClosed = (succeeded: boolean | undefined) => void

interface StatusBox {
  overlay: Overlay
  /** The task has ended: the box shows its last text, or is closing. */
  isDone: boolean
  succeeded?: boolean
}

const lastTextTime = 2000

let shown: StatusBox | undefined

/**
 * The box over the page that shows the progress of some work, and then its result.
 *
 * Back does not close it while the work runs: the user would start the work a second time. The result is shown for its full time
 * even when the page has been closed, but `onClosed` is then not called.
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

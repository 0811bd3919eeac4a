import { rememberPlace } from '@/core/rememberPlace'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { tellFailure } from './tellFailure'

interface Command<Answer> {
  /** Fails with a `CommandError`. */
  send: () => Promise<Answer>
  /** The text of the loading box. */
  text?: string
  /** The message after a failure, where the server sends none. */
  failed?: string
  /** Closes the page. Not called when the user has left it meanwhile. */
  goOn: (answer: Answer) => void
}

/** The same as `sendStep`, for a command to the chat server: a box covers the page until the answer is there. */
export async function sendCommand<Answer>({ send, text, failed, goOn }: Command<Answer>) {
  // The command would wait a minute for a connection.
  if (ConnectivityMonitor.lastResult === 'none') return showToast('网络未连接~')
  const isHere = rememberPlace()
  LoadingDialog.show(text)
  try {
    const answer = await send()
    LoadingDialog.hide()
    if (isHere()) goOn(answer)
  } catch (error) {
    LoadingDialog.hide()
    tellFailure(error, failed)
  }
}

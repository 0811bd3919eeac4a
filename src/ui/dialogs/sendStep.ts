import { eventBus } from '@/core/eventBus'
import { rememberPlace } from '@/core/rememberPlace'
import type { ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from './LoadingDialog'

export interface Step {
  send: () => Promise<ApiResponse>
  /** What the box says meanwhile. */
  text?: string
  /** What he reads when it is done. A page that closes may say enough. */
  done?: string
  /** What he reads when it fails, where the server has no words of its own. */
  failed?: string
  /** The same for a refusal, where that is not all that can have happened: without an answer, the step may have been taken. */
  refused?: string
  /** Tells other pages. */
  event?: object
  /** Closes the page or leads on, unless he has left it meanwhile. */
  goOn?: (response: ApiResponse) => void
  /** Whether it is over, where that is not the same as done: somebody was faster, or only another page can tell. */
  isOver?: (response: ApiResponse) => boolean
}

/** The road of each request that cannot be taken back. Nobody leaves while it runs, and all that follows is told in one way. */
export async function sendStep(step: Step): Promise<ApiResponse> {
  const { send, text, done, failed, refused = failed, event, goOn, isOver = ({ ok }) => ok } = step
  const isHere = rememberPlace()
  LoadingDialog.show(text)
  const response = await send()
  LoadingDialog.hide()
  const outcome = response.ok ? done : response.reasonOr(response.isUnanswered ? failed : refused)
  if (outcome) showToast(outcome)
  if (isOver(response)) {
    if (event) eventBus.fire(event)
    if (isHere()) goOn?.(response)
  }
  return response
}

import { eventBus } from '@/core/eventBus'
import { rememberPlace } from '@/core/rememberPlace'
import type { ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from './LoadingDialog'

export interface Step {
  send: () => Promise<ApiResponse>
  /** The text of the loading box. */
  text?: string
  /** The message after a success. Leave it out where closing the page says enough. */
  done?: string
  /** The message after a failure, where the server sends none. */
  failed?: string
  /** Another message for a refusal by the server. Without an answer `failed` is shown, because the server may have taken the step. */
  refused?: string
  /** Fired on the event bus, for other pages. */
  event?: object
  /** Closes the page or opens the next one. Not called when the user has left the page meanwhile. */
  goOn?: (response: ApiResponse) => void
  /**
   * Whether `event` and `goOn` follow, where success does not decide it: another user was faster, or only another page can
   * tell the outcome.
   */
  isOver?: (response: ApiResponse) => boolean
}

/** Sends a request that cannot be undone. A box covers the page until the answer is there, and a toast tells the outcome. */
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

import { Answer } from '@/agreed/answers'
import { eventBus } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import type { ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'

interface StaffAction {
  /** Left out: it happens at once. */
  question?: string
  confirmText?: string
  send: () => Promise<ApiResponse>
  /** What the toasts say. The page that closes may say enough. */
  done?: string
  failed?: string
  /** Tells the lists. */
  event?: object
  /** The page is about what has been decided or deleted: it goes. */
  closesPage?: boolean
  onDone?: () => void
}

/** A colleague was faster. */
const decidedBefore = Answer.outdated

/** Whatever staff decide, give, take or delete. */
export function runStaffAction(action: StaffAction) {
  const { question, confirmText } = action
  if (!question) return run(action)
  AlertDialogs.showAlert({ content: question, confirmText, onConfirm: () => run(action) })
}

async function run({ send, done, failed = '操作失败,请重试', event, closesPage, onDone }: StaffAction) {
  const isHere = rememberPlace()
  LoadingDialog.show({ staysOnBack: true })
  const response = await send()
  LoadingDialog.hide()
  const { ok, ret } = response
  // A refusal says why: to try again would be no help.
  const outcome = ok ? done : response.reasonOr(failed)
  if (outcome) showToast(outcome)
  if (!ok && ret !== decidedBefore) return
  if (event) eventBus.fire(event)
  if (closesPage && isHere()) navigator.pop()
  if (ok) onDone?.()
}

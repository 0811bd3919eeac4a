import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import type { ApiResponse } from '@/net/ApiClient'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { type Step, sendStep } from '@/ui/dialogs/sendStep'

interface StaffAction extends Pick<Step, 'send' | 'done' | 'failed' | 'event'> {
  /** Asked before the action is sent. Left out: it is sent at once. */
  question?: string
  confirmText?: string
  /** Closes the page afterwards, because its subject was decided or deleted. */
  closesPage?: boolean
  onDone?: () => void
}

/** The action has succeeded, or a colleague was faster. */
const isOver = ({ ok, ret }: ApiResponse) => ok || ret === Answer.outdated

/** Sends an action of the staff, such as a decision or a deletion. */
export function runStaffAction(action: StaffAction) {
  const { question, confirmText } = action
  if (!question) return run(action)
  AlertDialogs.showAlert({ content: question, confirmText, onConfirm: () => run(action) })
}

async function run({ closesPage, onDone, failed = '操作失败,请重试', ...step }: StaffAction) {
  const goOn = () => closesPage && navigator.pop()
  const { ok } = await sendStep({ ...step, failed, isOver, goOn })
  if (ok) onDone?.()
}

import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import type { ApiResponse } from '@/net/ApiClient'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { type Step, sendStep } from '@/ui/dialogs/sendStep'

interface StaffAction extends Pick<Step, 'send' | 'done' | 'failed' | 'event'> {
  /** Left out: it happens at once. */
  question?: string
  confirmText?: string
  /** The page is about what has been decided or deleted: it goes. */
  closesPage?: boolean
  onDone?: () => void
}

/** Done, or a colleague was faster. */
const isOver = ({ ok, ret }: ApiResponse) => ok || ret === Answer.outdated

/** Whatever staff decide, give, take or delete. */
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

import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { sendStep } from '@/ui/dialogs/sendStep'

interface Withdrawal {
  /** Receives the text message with the code. */
  mobile: string
  send: (code: string) => Promise<ApiResponse>
  /** Tells other pages of the withdrawal. */
  event: object
  /** The page with the balance, which loads again when the user comes back. */
  home: RouteName
}

async function requestCode() {
  const { ok, isUnanswered, reason } = await ApiClient.get('/usr/pickup_sms/', {}, { toast: true })
  // At the top, so that it does not cover the dialog where the code is typed.
  if (!isUnanswered) showToast(ok ? '验证码已发送' : reason, { place: 'top' })
  return ok
}

/** Asks for the code from the text message, withdraws, and returns to the page with the balance. */
export function confirmWithdrawal({ mobile, send, event, home }: Withdrawal) {
  const submit = (code: string) =>
    sendStep({
      send: () => send(code),
      done: '提交成功,请耐心等待',
      // Without an answer, the withdrawal may have been accepted: only the balance shows it.
      failed: '未收到提现结果,请查看余额',
      refused: '您的上一笔提现正在审核',
      isOver: ({ ok, isUnanswered }) => ok || isUnanswered,
      event,
      goOn: () => navigator.popUntil(({ name }) => name === home),
    })
  AlertDialogs.showCodeInput({ mobile, onRequestCode: requestCode, onSubmit: submit })
}

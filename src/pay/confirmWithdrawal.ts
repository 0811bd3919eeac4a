import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { sendStep } from '@/ui/dialogs/sendStep'

interface Withdrawal {
  /** Gets the code. */
  mobile: string
  send: (code: string) => Promise<ApiResponse>
  /** Tells other pages that the purse holds less. */
  event?: object
  /** The page of the purse, which loads anew. */
  home: RouteName
}

async function requestCode() {
  const { ok, isUnanswered, reason } = await ApiClient.get('/usr/pickup_sms/', {}, { toast: true })
  // Above the dialog, whose digits are typed now.
  if (!isUnanswered) showToast(ok ? '验证码已发送' : reason, { place: 'top' })
  return ok
}

/** Asks for the code that the user gets on his phone, and withdraws with it. Then he sees what his purse holds. */
export function confirmWithdrawal({ mobile, send, event, home }: Withdrawal) {
  const submit = (code: string) =>
    sendStep({
      send: () => send(code),
      done: '提交成功,请耐心等待',
      // Without an answer nobody knows whether the money is on its way: only the purse can tell.
      failed: '未收到提现结果,请查看余额',
      refused: '您的上一笔提现正在审核',
      isOver: ({ ok, isUnanswered }) => ok || isUnanswered,
      event,
      goOn: () => navigator.popUntil(({ name }) => name === home),
    })
  AlertDialogs.showCodeInput({ mobile, onRequestCode: requestCode, onSubmit: submit })
}

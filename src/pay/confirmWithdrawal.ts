import { eventBus } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'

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
  const submit = async (code: string) => {
    const isHere = rememberPlace()
    LoadingDialog.show({ staysOnBack: true })
    const response = await send(code)
    LoadingDialog.hide()
    if (!response.isUnanswered && !response.ok) return showToast(response.reason)
    if (event) eventBus.fire(event)
    if (isHere()) navigator.popUntil(({ name }) => name === home)
    // Without an answer nobody knows whether the money is on its way: only the purse can tell.
    showToast(response.ok ? '提交成功,请耐心等待' : '未收到提现结果,请查看余额')
  }
  AlertDialogs.showCodeInput({ mobile, onRequestCode: requestCode, onSubmit: submit })
}

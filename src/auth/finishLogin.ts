import { Answer, closedAccount } from '@/agreed/answers'
import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { invitationInUse } from './invitationInUse'
import { tellClosedAccount } from './tellClosedAccount'
import { startUserSession } from './userSession'

/** The arguments of the login page, which lies below the pages for other kinds of login. */
export const loginArguments = () =>
  navigator.pages.findLast(({ name }) => name === RouteTable.loginMobilePage)?.arguments ?? {}

function tellWhy({ ret, isUnanswered, reason }: ApiResponse) {
  // The request itself has already shown the network error.
  if (isUnanswered) return
  if (reason === closedAccount) tellClosedAccount()
  // Strangers must not learn which numbers have an account.
  else showToast(ret === Answer.unknownMobile ? '账号或密码错误' : reason)
}

/**
 * Completes every kind of login: waits for the answer, starts the session and opens the main page. If the login fails, it says why, and
 * the form keeps its content. Resolves with whether the user is signed in.
 */
export async function finishLogin(request: ApiResponse | Promise<ApiResponse>, mobile?: string): Promise<boolean> {
  LoadingDialog.show()
  try {
    const response = await request
    if (!response.ok) {
      tellWhy(response)
      return false
    }
    // A browser that refuses cookies does not always say so in `navigator.cookieEnabled`.
    if (!ApiClient.currentUsername()) {
      showToast('浏览器禁止了Cookie，无法登录，请在浏览器设置中允许')
      return false
    }
    const account = response.data as { mobile?: string } | undefined
    await startUserSession(account, mobile ?? account?.mobile ?? '')
  } catch (error) {
    AppLogger.error(error, 'finishLogin')
  } finally {
    LoadingDialog.hide()
  }
  if (!AppGlobals.currentUser) {
    showToast('登录失败，请重试')
    return false
  }
  invitationInUse.keep('')
  const { comeBack } = loginArguments()
  navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
  if (typeof comeBack === 'function') comeBack()
  return true
}

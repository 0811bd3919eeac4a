import { Answer } from '@/agreed/answers'
import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import type { ApiResponse } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { invitationInUse } from './invitationInUse'
import { numberInUse } from './numberInUse'
import { tellClosedAccount } from './tellClosedAccount'
import { startUserSession } from './userSession'

/** Of the login page, which lies below the other ways in. */
export const loginArguments = () =>
  navigator.pages.findLast(({ name }) => name === RouteTable.loginMobilePage)?.arguments ?? {}

/**
 * From the request of a login to the main page, for every way in. A refusal is told, and the form below keeps its content.
 * Resolves with whether the user is in.
 */
export async function finishLogin(request: ApiResponse | Promise<ApiResponse>, mobile?: string): Promise<boolean> {
  LoadingDialog.show()
  try {
    const response = await request
    if (response.ret === Answer.noSuchUser) tellClosedAccount()
    else tellRefusal(response)
    if (!response.ok) return false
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
  numberInUse.keep('')
  invitationInUse.keep('')
  const { comeBack } = loginArguments()
  navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
  if (typeof comeBack === 'function') comeBack()
  return true
}

import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'

/**
 * Does what needs an account. A guest gets to the login instead, and from there to the main page: `comeBack` opens what he has
 * left for it.
 */
export function requireLogin(action: () => unknown, comeBack?: () => unknown) {
  if (AppGlobals.currentUser) action()
  else navigator.push(RouteTable.loginMobilePage, { comeBack })
}

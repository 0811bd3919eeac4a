import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'

/** Does what needs an account. A guest gets to the login instead. */
export function requireLogin(action: () => unknown) {
  if (AppGlobals.currentUser) action()
  else navigator.push(RouteTable.loginMobilePage)
}

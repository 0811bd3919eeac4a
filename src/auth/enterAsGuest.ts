import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { guestBackgrounds } from './guestBackgrounds'

/** From the login page that the app began with to the main page, without an account. */
export function enterAsGuest() {
  navigator.replace(RouteTable.mainTabPage)
  guestBackgrounds.fetch()
}

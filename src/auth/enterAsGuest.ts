import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { guestMark } from '@/storage/guestMark'
import { guestBackgrounds } from './guestBackgrounds'

/** Opens the main page without an account. */
export function enterAsGuest() {
  guestMark.set()
  // Removes all pages, because a main page may be open below: another window may have deleted the guest mark since.
  navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
  guestBackgrounds.fetch()
}

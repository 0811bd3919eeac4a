import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { guestBackgrounds } from './guestBackgrounds'

const key = 'SHOW_LOGIN_TYPE'

/** Set once a guest has entered the app. Without it, the app starts with the login page, which then has no way back. */
export const guestMark = {
  isSet: () => PreferencesStore.getString(key) !== '',
  remove: () => PreferencesStore.remove(key),
}

/** Opens the main page without an account. */
export function enterAsGuest() {
  PreferencesStore.putString(key, '1')
  // Removes all pages, because a main page may be open below: another window may have deleted the guest mark since.
  navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
  guestBackgrounds.fetch()
}

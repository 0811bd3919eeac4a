import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { guestBackgrounds } from './guestBackgrounds'

const key = 'SHOW_LOGIN_TYPE'

/** Set once a guest has entered the app. Without it, the login page is where the app begins, and nothing lies below. */
export const guestMark = {
  isSet: () => PreferencesStore.getString(key) !== '',
  remove: () => PreferencesStore.remove(key),
}

/** From the login page that the app began with to the main page, without an account. */
export function enterAsGuest() {
  PreferencesStore.putString(key, '1')
  // Another window may have begun anew and taken the mark of this one, whose main page lies below.
  navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
  guestBackgrounds.fetch()
}

import { PreferencesStore } from './PreferencesStore'

const key = 'SHOW_LOGIN_TYPE'

/** Set once a guest has entered the app. Without it, the app starts with the login page, which then has no way back. */
export const guestMark = {
  isSet: () => PreferencesStore.getString(key) !== '',
  set: () => PreferencesStore.putString(key, '1'),
  remove: () => PreferencesStore.remove(key),
}

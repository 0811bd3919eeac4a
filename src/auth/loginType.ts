import { PreferencesStore } from '@/storage/PreferencesStore'

/** Empty: the login page is the start of the app. "1": the user has gone on as a guest. */
export const loginType = () => PreferencesStore.getString('SHOW_LOGIN_TYPE')

export const setLoginTypeShown = () => PreferencesStore.putString('SHOW_LOGIN_TYPE', '1')

/** What was kept for a guest is of no use after a login. */
export function clearLoginTypeMarks() {
  PreferencesStore.remove('SHOW_LOGIN_TYPE')
  PreferencesStore.remove('TOURIST_LOGIN_BACKGROUND_IMAGE')
}

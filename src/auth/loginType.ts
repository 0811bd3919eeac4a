import { PreferencesStore } from '@/storage/PreferencesStore'

/** The user has gone on as a guest. */
export const setLoginTypeShown = () => PreferencesStore.putString('SHOW_LOGIN_TYPE', '1')

/** What was kept for a guest is of no use after a login. */
export function clearLoginTypeMarks() {
  PreferencesStore.remove('SHOW_LOGIN_TYPE')
  PreferencesStore.remove('TOURIST_LOGIN_BACKGROUND_IMAGE')
}

import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { setLoginTypeShown } from './loginType'

const backgroundsKey = 'TOURIST_LOGIN_BACKGROUND_IMAGE'

/** From the login page that the app began with to the main page, without an account. */
export function enterAsGuest() {
  setLoginTypeShown()
  navigator.replace(RouteTable.mainTabPage)
  if (PreferencesStore.getStringList(backgroundsKey).length === 0) fetchBackgrounds()
}

/** Pictures for the login prompt that a guest finds over the tabs. */
async function fetchBackgrounds() {
  const { data } = await ApiClient.get('/main/login_backend/')
  if (Array.isArray(data)) PreferencesStore.putStringList(backgroundsKey, data.map(String))
}

import { ApiClient } from '@/net/ApiClient'
import { PreferencesStore } from '@/storage/PreferencesStore'

const key = 'TOURIST_LOGIN_BACKGROUND_IMAGE'

/** Background pictures of the login prompt that guests see in place of most tabs. */
export const guestBackgrounds = {
  /** A random one. */
  any(): string | undefined {
    const addresses = PreferencesStore.getStringList(key)
    return addresses[Math.floor(Math.random() * addresses.length)]
  },

  async fetch() {
    if (PreferencesStore.getStringList(key).length > 0) return
    const { data } = await ApiClient.get('/main/login_backend/')
    if (Array.isArray(data)) PreferencesStore.putStringList(key, data.map(String))
  },

  /** They are of no use after a login. */
  forget: () => PreferencesStore.remove(key),
}

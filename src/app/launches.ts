import { PreferencesStore } from '@/storage/PreferencesStore'

const countKey = 'appClickCount'
/** The minute of the hour in which the app was started. */
const minuteKey = 'browseApp'

/** How often the app has been started, and how long ago within this hour. */
export const launches = {
  count() {
    PreferencesStore.putInt(countKey, launches.total + 1)
    PreferencesStore.putInt(minuteKey, new Date().getMinutes())
  },

  get total(): number {
    return PreferencesStore.getInt(countKey)
  },

  get minutesSinceLast(): number {
    return new Date().getMinutes() - PreferencesStore.getInt(minuteKey)
  },
}

import { PreferencesStore } from '@/storage/PreferencesStore'

/** How far this phone's clock is ahead of the server's, in milliseconds. Kept, for what is written without a line. */
const clockAhead = 'CHAT_CLOCK_AHEAD'

/** Now, in milliseconds since 1970, whatever this phone's clock says. */
export const serverTime = () => Date.now() - PreferencesStore.getInt(clockAhead)

/** `seconds` as frames carry them. */
export function setServerTime(seconds: number) {
  if (seconds > 0) PreferencesStore.putInt(clockAhead, Date.now() - Math.floor(seconds * 1000))
}

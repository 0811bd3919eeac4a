import { phoneClock, serverTime } from '@/core/serverTime'
import { PreferencesStore } from './PreferencesStore'

/** Kept for what is written and shown without a line. */
const clockAhead = 'CHAT_CLOCK_AHEAD'

phoneClock.ahead = PreferencesStore.getInt(clockAhead)

/** `seconds` as frames carry them. */
export function setServerTime(seconds: number) {
  if (!(seconds > 0)) return
  phoneClock.ahead = Date.now() - Math.floor(seconds * 1000)
  PreferencesStore.putInt(clockAhead, phoneClock.ahead)
}

/** So much may lie in the line, and between two clocks that are right. */
const tolerance = 60_000

/**
 * By the date of a reply, which was written after `sentAt` on this phone's clock. It is told in whole seconds: only a clock that
 * is wrong is put right by it, and frames do the rest.
 */
export function checkServerTime(date: unknown, sentAt: number) {
  const written = Date.parse(String(date))
  const isPossible = written > sentAt - phoneClock.ahead - tolerance && written < serverTime() + tolerance
  if (!isPossible) setServerTime(written / 1000)
}

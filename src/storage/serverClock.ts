import { phoneClock, serverTime } from '@/core/serverTime'
import { PreferencesStore } from './PreferencesStore'

/** Stored, so that times are also right offline. */
const clockAhead = 'CHAT_CLOCK_AHEAD'

phoneClock.ahead = PreferencesStore.getInt(clockAhead)

/**
 * `seconds` since 1970, as chat frames tell them. The server has written them after `askedAt`, and before now: if the clock fits in
 * between, it stays as it is. Else a slow answer would put it wrong.
 */
export function setServerTime(seconds: number, askedAt = Date.now()) {
  if (!(seconds > 0)) return
  const written = Math.floor(seconds * 1000)
  phoneClock.ahead = Math.min(Math.max(phoneClock.ahead, askedAt - written), Date.now() - written)
  PreferencesStore.putInt(clockAhead, phoneClock.ahead)
}

/** Milliseconds by which two clocks may differ and still count as right, with the delay of the network. */
const tolerance = 60_000

/**
 * Compares this phone's clock with the `Date` header of a reply, whose request left at `sentAt`. The header has whole seconds, so it
 * only corrects a clock that is clearly wrong. Chat frames tell the time more exactly.
 */
export function checkServerTime(date: unknown, sentAt: number) {
  const written = Date.parse(String(date))
  const isPossible = written > sentAt - phoneClock.ahead - tolerance && written < serverTime() + tolerance
  if (!isPossible) setServerTime(written / 1000)
}

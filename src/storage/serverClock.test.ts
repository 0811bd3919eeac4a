/*
 * Checks when the date of a reply corrects the phone's clock. `ahead` is the correction known
 * before, `told` the header's distance from the phone's time, and `waited` the age of the request,
 * all in milliseconds.
 */
import { afterEach, expect, it } from 'vitest'
import { phoneClock } from '@/core/serverTime'
import { checkServerTime } from './serverClock'

const hour = 3_600_000

afterEach(() => {
  phoneClock.ahead = 0
})

it.each([
  ['is right', { ahead: 0, told: 0, waited: 0 }, 0],
  ['is an hour ahead', { ahead: 0, told: -hour, waited: 0 }, hour],
  ['is a day behind', { ahead: 0, told: 24 * hour, waited: 0 }, -24 * hour],
  ['was put right meanwhile', { ahead: hour, told: 0, waited: 0 }, 0],
  ['is known to be ahead', { ahead: hour, told: -hour, waited: 0 }, hour],
  ['is right, and slept before it read the reply', { ahead: 0, told: -hour, waited: hour }, 0],
])('reads the server’s time from a reply on a phone whose clock %s', (_, { ahead, told, waited }, expected) => {
  phoneClock.ahead = ahead
  const now = Date.now()
  checkServerTime(new Date(now + told).toUTCString(), now - waited)
  // The header drops the milliseconds, so the result can be off by up to a second.
  expect(Math.abs(phoneClock.ahead - expected)).toBeLessThan(2000)
})

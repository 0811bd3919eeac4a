import { afterEach, expect, it, vi } from 'vitest'
import { setServerTime } from '@/storage/serverClock'
import { nextMessageId, raiseMessageIds } from './messageId'

afterEach(() => {
  vi.useRealTimers()
})

it('makes ids by the server’s clock, above all that the phone has seen', () => {
  const now = Date.now()
  vi.useFakeTimers({ toFake: ['Date'], now: now + 600_000 })
  // This id is made before the server has told its time.
  nextMessageId()
  setServerTime(now / 1000)
  const first = Number(nextMessageId())
  expect(first / 1000 - now).toBeLessThan(10)
  expect(Number(nextMessageId())).toBeGreaterThan(first)
  raiseMessageIds(String(first + 4_000_000))
  expect(Number(nextMessageId())).toBeGreaterThan(first + 4_000_000)
  // An id from a clock that was a day ahead is ignored.
  raiseMessageIds(String(first + 86_400_000_000))
  expect(Number(nextMessageId())).toBeLessThan(first + 5_000_000)
})

/*
 * Checks both ways an attempt to open a map app can end, by timeout or by the page being hidden,
 * and that other links are turned down.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { openMapLink } from './openMapLink'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('returns whether an app has opened', async () => {
  // Must precede the call, which starts its timer at once.
  vi.useFakeTimers()
  const noApp = openMapLink('qqmap://map/')
  vi.advanceTimersByTime(2000)
  expect(await noApp).toBe(false)

  // The fake clock stands still from here, so only the event can settle this promise.
  const app = openMapLink('qqmap://map/')
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  expect(await app).toBe(true)
})

it.each(['javascript:alert(1)', 'intent://x', 'https://example.com', 'qqmap'])('opens no %s', async (link) => {
  expect(await openMapLink(link)).toBe(false)
})

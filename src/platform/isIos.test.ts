/*
 * Feeds `isIos` a fake `window` with just the user agent and the touch points that it reads.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { isIos } from './isIos'

afterEach(() => vi.unstubAllGlobals())

// The second and third rows share one user agent, so only the touch points, 5 against 0, decide.
it.each([
  ['an iPhone', 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X)', 5, true],
  ['an iPad, or an iPhone that asks for desktop pages', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 5, true],
  ['a Mac', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 0, false],
  ['an Android phone', 'Mozilla/5.0 (Linux; Android 15; K)', 5, false],
])('recognizes %s', (_, userAgent, maxTouchPoints, expected) => {
  vi.stubGlobal('window', { navigator: { userAgent, maxTouchPoints } })
  expect(isIos()).toBe(expected)
})

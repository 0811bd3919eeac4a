/*
 * Checks that the frame capped in script at 430 px matches the width that the style sheets give
 * the body.
 */
import { afterEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { ScreenMetrics } from './ScreenMetrics'

afterEach(() => page.viewport(375, 812))

it.each([
  [320, 320],
  [430, 430],
  [1200, 430],
])('has the same frame width as the style sheets, in a window %i wide', async (window, frame) => {
  await page.viewport(window, 812)
  expect(document.body.getBoundingClientRect().width).toBeCloseTo(frame, 1)
  expect(ScreenMetrics.screenWidth).toBe(frame)
  // 375 is the design's full width: 375 × 430 / 375 = 430.
  expect(ScreenMetrics.width(375)).toBe(frame)
})

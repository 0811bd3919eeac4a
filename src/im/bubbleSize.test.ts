/*
 * Checks the bubble size read from claimed sizes, plausible, extreme or invalid.
 */
import { expect, it, vi } from 'vitest'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { readBubbleSize } from './bubbleSize'

it.each([
  ['168#,@126', [168, 126]],
  // From a tablet, then from a malicious sender.
  ['460#,@150', [168, 55]],
  ['4000#,@90000', [44, 150]],
  ['90000#,@40', [168, 44]],
  ['Infinity#,@1', undefined],
  ['1e308#,@1e-308', undefined],
  ['', undefined],
])('fits a picture of the claimed size %s into this screen', (claimed, size) => {
  // Bubbles are then at most 168.75 wide and 150 high: 460 by 150 shrinks to 168 by 55.
  vi.spyOn(ScreenMetrics, 'screenWidth', 'get').mockReturnValue(375)
  const read = readBubbleSize(claimed)
  expect(read && [read.width, read.height]).toEqual(size)
})

/*
 * Pins down how `photoRows` groups photos and sizes them, with expected heights written as the
 * width less the 5px gaps, divided by the ratios.
 */
import { expect, it } from 'vitest'
import { photoRows } from './photoRows'

const album = { width: 343, threshold: 1 }
const wall = { width: 360, threshold: 2 }

const photos = (...ratios: number[]) => ratios.map((ratio) => ({ width: `${ratio * 1000}`, height: '1000' }))
const layout = (ratios: number[], look: typeof album) =>
  photoRows(photos(...ratios), look).map(({ height, tiles }) => [tiles.map(({ index }) => index), height])

// A leftover row is reckoned with at least three photos and the threshold as its sum: (343 - 4 *
// 5) / 1 = 323. Meeting the threshold does not close a row, so 0.5 + 0.5 takes a third photo.
it.each<[string, number[], typeof album, [number[], number][]]>([
  ['no photo', [], album, []],
  [
    'one that fills a row, one left over',
    [1.5, 0.8],
    album,
    [
      [[0], 333 / 1.5],
      [[1], 323],
    ],
  ],
  ['a sum that just meets the threshold', [0.5, 0.5, 0.5], album, [[[0, 1, 2], 323 / 1.5]]],
  [
    'a wall of portraits',
    [0.75, 0.75, 0.75, 0.75],
    wall,
    [
      [[0, 1, 2], 340 / 2.25],
      [[3], 170],
    ],
  ],
  [
    'a panorama',
    [2.5, 1, 1],
    wall,
    [
      [[0], 350 / 2.5],
      [[1, 2], 170],
    ],
  ],
])('lays out %s', (_, ratios, look, rows) => {
  expect(layout(ratios, look)).toEqual(rows)
})

it('keeps every row within the width', () => {
  for (const { tiles } of photoRows(photos(0.2, 0.2, 0.2, 0.2, 0.2, 3, 0.9, 0.9, 0.1, 0.1, 0.1), album)) {
    // Starts at 5 for the gap before the first tile; the limit's extra 0.001 absorbs
    // floating-point error.
    const used = tiles.reduce((sum, { width }) => sum + width + 5, 5)
    expect(used).toBeLessThanOrEqual(343.001)
  }
})

it.each([undefined, '', '0', 'wide'])('treats a photo with the width %j as a square', (width) => {
  const [row] = photoRows([{ width, height: '800' }], album)
  expect(row?.tiles[0]?.width).toBe(row?.height)
})

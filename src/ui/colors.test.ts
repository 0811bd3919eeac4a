/*
 * Checks the conversion of numbers to hex colours, and compares the colour names with the text of
 * the theme's style sheet.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { colorFromRgb, colors } from './colors'

it.each([
  [0x72659f, undefined, '#72659fff'],
  [0x72659f, 0.1, '#72659f19'],
  [0x72659f, -1, '#72659f00'],
  [0xff72659f, 2, '#72659fff'],
  [0, 0.25, '#0000003f'],
])('makes a colour of %i with opacity %s', (rgb, opacity, color) => {
  // Alpha is cut, not rounded: 0.1 × 255 = 25.5 becomes 25, hex 19.
  expect(colorFromRgb(rgb, opacity)).toBe(color)
})

it('names only colours that the theme has', () => {
  const theme = readFileSync('src/ui/theme.css', 'utf8')
  // The colon keeps `--color-main` from matching `--color-main-deep`.
  const missing = Object.values(colors).filter((color) => !theme.includes(`${color.slice('var('.length, -1)}:`))
  expect(missing).toEqual([])
})

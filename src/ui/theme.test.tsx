/*
 * Compares the computed look of the document before and after the library's global style sheet has
 * been added.
 */
import { expect, it } from 'vitest'

it('keeps its background and font when the style sheet of antd-mobile is loaded later', async () => {
  const look = () => {
    const [ground, text] = [getComputedStyle(document.documentElement), getComputedStyle(document.body)]
    return [ground.backgroundColor, text.color, text.fontSize, text.fontFamily]
  }
  // Must be read before the import, because the style sheet then stays in the document.
  const own = look()
  await import('antd-mobile/es/global/global.css')
  expect(look()).toEqual(own)
})

/*
 * Renders texts in a browser and counts their visible lines by measured height.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { Text } from './Text'

const heightOf = async (text: string | undefined, lines?: number) => {
  const { container } = await render(
    <Text size={20} lines={lines}>
      {text}
    </Text>,
  )
  // One line of size 20 is about 26 px high, so three lines measure about 78 and give 3.
  return Math.round(container.getBoundingClientRect().height / 26)
}

it('keeps line breaks, cuts after `lines`, and keeps its height while empty', async () => {
  expect(await heightOf('一\n二\n三')).toBe(3)
  expect(await heightOf('一\n二\n三', 2)).toBe(2)
  expect(await heightOf('很长的文字'.repeat(20), 1)).toBe(1)
  expect(await heightOf(undefined)).toBe(1)
})

/*
 * Taps the row at four distances from its left edge: a star with its gap spans 40, so 45 rounds up
 * to 2 stars.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { StarRatingRow } from './StarRatingRow'

it.each([
  { x: 10, stars: 1 },
  { x: 35, stars: 1 },
  { x: 45, stars: 2 },
  { x: 185, stars: 5 },
])('a tap at $x gives $stars', async ({ x, stars }) => {
  const onChanged = vi.fn()
  const screen = await render(<StarRatingRow onChanged={onChanged} />)
  await screen.getByRole('slider').click({ position: { x, y: 15 } })
  expect(onChanged.mock.calls).toEqual([[stars]])
})

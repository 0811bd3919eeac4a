/*
 * Checks the booking button's text: unusable prices are skipped, equal extremes collapse into one
 * figure, and without prices only the invitation remains.
 */
import { expect, it } from 'vitest'
import { bookingText } from './bookingText'

it.each([
  [['399'], '399.00元 立刻预订'],
  [['599', '1399', '450.5'], '450.50-1399.00元 立刻预订'],
  [['399', '399'], '399.00元 立刻预订'],
  [['599', '面议', ''], '599.00元 立刻预订'],
  [['面议'], '立刻预订'],
  [undefined, '立刻预订'],
])('shows the prices %s', (prices, text) => {
  expect(bookingText(prices?.map((basic_price) => ({ basic_price })))).toBe(text)
})

/*
 * Checks which prices and which fields of a package are accepted, with values as text, the way
 * they are typed.
 */
import { expect, it } from 'vitest'
import { isPackageFilled, isPriceRight } from './packageRules'

it.each([
  { right: true, prices: ['0.01', '5.55', '12', '12.5', '999999999'] },
  { right: false, prices: ['', '0', '0.00', '012', '.5', '5.', '12.345', '1.2.3', '9999999999'] },
])('accepts prices that can be paid: $right for $prices', ({ right, prices }) => {
  // Extra photos may cost 0, so `basic_price` alone decides here.
  const taken = prices.map((basic_price) => isPriceRight({ basic_price, extra_refinement_per_price: '0' }))
  expect(taken).toEqual(prices.map(() => right))
})

it('wants whole numbers, and a length in hours or in days', () => {
  const texts = ['package_title', 'basic_price', 'extra_refinement_per_price', 'negative_numbers', 'refinement_numbers']
  const all = [...texts, 'video_long', 'suit_numbers', 'people_numbers'].map((key) => [key, '0'])
  const item = Object.fromEntries(all)
  const lengths = [
    {},
    { shoot_hour: '0' },
    { shoot_hour: '1.5' },
    { shoot_hour: '2' },
    { shoot_hour: '', shoot_day: '1' },
  ]
  // '0' is whole but no length, and '1.5' is not whole. One day is enough, even beside empty
  // hours.
  expect(lengths.map((length) => isPackageFilled({ ...item, ...length }))).toEqual([false, false, false, true, true])
  // A blank count is missing, while '0' is a valid one.
  const counts = [' ', '1.5', '0'].map((people_numbers) => ({ ...item, shoot_day: '1', people_numbers }))
  expect(counts.map(isPackageFilled)).toEqual([false, false, true])
})

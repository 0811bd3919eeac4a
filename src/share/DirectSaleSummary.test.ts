/*
 * Checks how amounts are shortened for display, how the saved commission follows from the total,
 * and that a reply without a numeric amount is refused.
 */
import { expect, it } from 'vitest'
import { DirectSaleSummary, shortAmount } from './DirectSaleSummary'

// 99995 shows the rounding: 9.9995 becomes 10.0万, and 13 percent of it, 12999.35, becomes 1.3万.
it.each([
  ['0', '0.0', '0.0'],
  ['1000', '1000.0', '130.0'],
  ['12345.67', '1.2万', '1604.94'],
  ['99995', '10.0万', '1.3万'],
  ['250000000', '25000.0万', '3250.0万'],
])('shortens %s yuan, and the commission saved on them', (total, income, saved) => {
  const summary = DirectSaleSummary.fromJson({ fc_order_total_price: total })
  expect([total, summary.savedCommission].map(shortAmount)).toEqual([income, saved])
})

it.each([{}, { fc_order_total_price: 'abc' }])('refuses %o, which has no amount', (reply) => {
  expect(() => DirectSaleSummary.fromJson(reply)).toThrow()
})

/*
 * Checks the texts about extra photos and direct settlement against a table in which each row runs
 * as its own test.
 */
import { expect, it } from 'vitest'
import { OrderDetail } from '@/models/OrderDetail'
import { PhotoSelectionCounter } from './PhotoSelectionCounter'

// The prices 19.9 and 1.15 test exact sums: plain floating point makes 3 × 1.15 into
// 3.4499999999999997, not 3.45.
it.each<[chosen: number, included: string | undefined, price: string | undefined, extra: string, settling: string]>([
  [10, '10', '30', '', ''],
  [11, '10', '30', '加片1张 费用30.0元', '请与客户直接结算'],
  [13, '10', '19.9', '加片3张 费用59.7元', '请与客户直接结算'],
  [13, '10', '1.15', '加片3张 费用3.45元', '请与客户直接结算'],
  [2, undefined, undefined, '加片2张 费用0.0元', ''],
])('%i chosen, %s in the package, %s each: %s', (chosen, refinement_numbers, price, extra, settling) => {
  const order = OrderDetail.of({ refinement_numbers, extra_refinement_per_price: price })
  const counter = new PhotoSelectionCounter(order, chosen)
  expect([counter.extraText, counter.settlingText('客户')]).toEqual([extra, settling])
})

import { expect, it } from 'vitest'
import { OrderDetail } from '@/models/OrderDetail'
import { PhotoSelectionCounter } from './PhotoSelectionCounter'

it.each<[chosen: number, included: string | undefined, price: string | undefined, extra: number, fee: string]>([
  [0, '10', '30', 0, '0'],
  [10, '10', '30', 0, '0'],
  [11, '10', '30', 1, '30'],
  [13, '10', '19.9', 3, '59.70'],
  [13, '10', '1.15', 3, '3.45'],
  [1000, '0', '0.07', 1000, '70'],
  [2, undefined, undefined, 2, '0'],
])('%i chosen, %s in the package, %s each: %i for %s', (chosen, refinement_numbers, price, extraCount, extraFee) => {
  const order = OrderDetail.of({ refinement_numbers, extra_refinement_per_price: price })
  expect(new PhotoSelectionCounter(order, chosen, 0)).toMatchObject({ extraCount, extraFee })
})

it('tells each side with whom the fee is settled, where there is one', () => {
  const textOf = (price: string) => {
    const counter = new PhotoSelectionCounter(
      OrderDetail.of({ refinement_numbers: '1', extra_refinement_per_price: price }),
      3,
      0,
    )
    return [counter.extraText(), counter.extraText('客户')]
  }
  expect(textOf('30')).toEqual(['加片2张 费用60元，请与摄影师直接结算', '加片2张 费用60元，请与客户直接结算'])
  expect(textOf('0')).toEqual(['加片2张 费用0元', '加片2张 费用0元'])
})

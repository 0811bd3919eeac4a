/*
 * Decodes three bills together: 300 − 261 gives a commission of 39.00, and 100 − 98 a fee of 2.00.
 * The second bill is dropped for its unreadable amount, without harm to the others.
 */
import { expect, it } from 'vitest'
import { decodeList } from '@/models/decodeRecord'
import { BillRecord } from './BillRecord'

it('calculates commission and fee, and leaves out a bill whose amount is not a number', () => {
  const bills = decodeList(
    [
      { cash_type: '1', bill_title: '服务套餐', total_price: '300', cash_in_money: '261', pickup_money: '' },
      { cash_type: '2', ori_pickup_money: '100', pickup_money: '未知' },
      { cash_type: '2', ori_pickup_money: '100', pickup_money: '98' },
    ],
    (bill) => BillRecord.fromJson(bill),
  )
  expect(bills.map(({ commission, pickupFee }) => commission ?? pickupFee)).toEqual(['39.00', '2.00'])
  expect(bills[0]).toMatchObject({ cash_in_money: '261.00', package_title: '服务套餐' })
})

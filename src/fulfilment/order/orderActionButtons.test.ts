/*
 * Checks the button texts that the customer and the photographer get in each listed status, and
 * when a pending evaluation takes the place of the customer's buttons.
 */
import { expect, it } from 'vitest'
import { OrderDetail } from '@/models/OrderDetail'
import { orderActionButtons } from './orderActionButtons'

it.each<[status: string, customer: string, photographer: string]>([
  ['1', '支付 ￥809.10元', ''],
  ['3', '', '接单 拒单'],
  ['4', '', ''],
  ['5', '取消订单', ''],
  ['6', '', ''],
  ['8', '', ''],
  ['10', '', ''],
  ['11', '', ''],
  ['12', '确认收片', ''],
  ['13', '评价', '评价'],
  ['14', '评价详情', '评价'],
  ['15', '评价', '评价详情'],
  ['16', '评价详情', '评价详情'],
  ['20', '删除', ''],
  ['31', '', '同意 拒绝'],
  ['32', '', ''],
  ['33', '', ''],
  ['34', '', ''],
])('offers each side its buttons in status %s', (status, ...texts) => {
  const order = OrderDetail.of({ status, total_price: '809.1' })
  // The customer comes first, to match the two text columns of the table. A side without buttons
  // joins to an empty string.
  const shown = [true, false].map((isCustomer) => orderActionButtons(order, isCustomer).map(({ text }) => text))
  expect(shown.map((side) => side.join(' '))).toEqual(texts)
})

it('does not offer the evaluation again while it is being sent', () => {
  const buttons = (status: string) => orderActionButtons(OrderDetail.of({ status }), true, '评价发布中')
  // toEqual compares the whole button, so one that still carried an action would fail here.
  expect(buttons('13')).toEqual([{ text: '评价发布中', color: expect.any(String) }])
  expect(buttons('16')).toMatchObject([{ text: '评价详情' }])
})

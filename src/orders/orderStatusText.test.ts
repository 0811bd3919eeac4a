import { day } from '@server/clock'
import { nextByClock } from '@server/orders/nextByClock'
import type { Order } from '@server/tables/orders'
import { expect, it } from 'vitest'
import { codesIn, rowOf } from '@/agreed/codes'
import { OrderStatus } from '@/agreed/OrderStatus'
import { deadlineTexts, orderStatusLabel, orderStatusText } from './orderStatusText'

it('has words for every step that the server takes', () => {
  const speechless = Object.values(OrderStatus).filter(
    (status) => !orderStatusText(status) || !orderStatusLabel(status).text,
  )
  expect(speechless).toEqual([])
})

it.each(codesIn(OrderStatus, deadlineTexts))('names the deadline that the server keeps in %s', (status) => {
  const order = { status, changedAt: 0, payUntil: day, beginsAt: 30 * day } as Order
  expect(rowOf(OrderStatus, deadlineTexts, status)).toContain(nextByClock(order)?.at === day ? '24小时内' : '7天内')
})

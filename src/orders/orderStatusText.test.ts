import { day } from '@server/clock'
import { nextByClock } from '@server/orders/nextByClock'
import { orderSteps } from '@server/orders/orderStatuses'
import type { Order } from '@server/tables/orders'
import { expect, it } from 'vitest'
import { deadlineTexts, orderStatusLabel, orderStatusText } from './orderStatusText'

it('has words for every step that the server takes', () => {
  const statuses = Object.keys(orderSteps)
  const speechless = statuses.filter((status) => !orderStatusText(status) || !orderStatusLabel(status).text)
  expect(speechless).toEqual([])
})

it.each(Object.entries(deadlineTexts))('names the deadline that the server keeps in %s', (status, text) => {
  const order = { status, changedAt: 0, payUntil: day, beginsAt: 30 * day } as Order
  expect(text).toContain(nextByClock(order)?.at === day ? '24小时内' : '7天内')
})

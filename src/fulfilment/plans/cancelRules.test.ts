import { refundFor } from '@server/orders/orderPrice'
import type { Order } from '@server/tables/orders'
import { expect, it } from 'vitest'
import { cancelRules } from './cancelRules'

const day = 86_400_000

/** The order says only in words which rule holds: without the same words here, none is marked. */
it('has the words of every rule by which the server pays back', () => {
  const clause = (daysSinceBooking: number, daysAhead: number, reason = '0') =>
    refundFor({ createdAt: 0, beginsAt: (daysSinceBooking + daysAhead) * day } as Order, reason, daysSinceBooking * day)
      .clause
  const byTime = [clause(0, 9), clause(1, 30), clause(1, 15), clause(1, 7), clause(1, 1)]
  expect([...byTime, ...['4', '2', '3'].map((reason) => clause(1, 1, reason))]).toEqual(
    cancelRules.map(({ text }) => text),
  )
})

import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { day } from '../clock.ts'
import type { Order } from '../tables/orders.ts'

interface Due {
  to: OrderStatus
  at: number
}

/** Where an order goes by itself when nobody does anything, and when. */
export function nextByClock(order: Order): Due | undefined {
  const { status, changedAt, beginsAt, endsAt, refund } = order
  const tomorrow = changedAt + day
  const nextWeek = changedAt + 7 * day
  const ways: SomeStatuses<Due> = {
    toPay: { to: OrderStatus.calledOff, at: order.payUntil },
    toConfirm: { to: OrderStatus.calledOff, at: Math.min(tomorrow, beginsAt) },
    toShoot: { to: OrderStatus.toDeliver, at: endsAt },
    toReceive: { to: OrderStatus.toRate, at: nextWeek },
    deliveredElsewhere: { to: OrderStatus.toRate, at: nextWeek },
    refundAsked: { to: OrderStatus.paidBack, at: tomorrow },
    // Once the shoot has begun, she can no longer wait and see: nobody loses his money for want of a form.
    refundRefused:
      beginsAt < tomorrow ? { to: OrderStatus.appealed, at: beginsAt } : { to: OrderStatus.toShoot, at: tomorrow },
    appealed: { to: refund?.amount ? OrderStatus.paidBack : OrderStatus.toShoot, at: tomorrow },
  }
  return rowOf(OrderStatus, ways, status)
}

import { day } from '../clock.ts'
import { type Order, OrderStatus } from '../tables/orders.ts'

interface Due {
  to: OrderStatus
  at: number
}

/** Where an order goes by itself when nobody does anything, and when. */
export function nextByClock(order: Order): Due | undefined {
  const { status, changedAt, beginsAt, endsAt, refund } = order
  const tomorrow = changedAt + day
  const nextWeek = changedAt + 7 * day
  const ways: { [status in OrderStatus]?: Due } = {
    1: { to: OrderStatus.calledOff, at: order.payUntil },
    3: { to: OrderStatus.calledOff, at: Math.min(tomorrow, beginsAt) },
    5: { to: OrderStatus.toDeliver, at: endsAt },
    11: { to: OrderStatus.toRate, at: nextWeek },
    12: { to: OrderStatus.toRate, at: nextWeek },
    31: { to: OrderStatus.paidBack, at: tomorrow },
    // Once the shoot has begun, she can no longer wait and see: nobody loses his money for want of a form.
    33: beginsAt < tomorrow ? { to: OrderStatus.appealed, at: beginsAt } : { to: OrderStatus.toShoot, at: tomorrow },
    34: { to: refund?.amount ? OrderStatus.paidBack : OrderStatus.toShoot, at: tomorrow },
  }
  return ways[status]
}

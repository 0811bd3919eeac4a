import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { day, hour, timeText } from '../clock.ts'
import type { Order } from '../tables/orders.ts'

export interface Due {
  to: OrderStatus
  at: number
}

/** Where an order may go by itself when nobody does anything, and when. `deadlineOf` tells whether it does. */
export function nextByClock(order: Order): Due | undefined {
  const { status, changedAt, beginsAt, endsAt, refund } = order
  const tomorrow = changedAt + day
  const nextWeek = changedAt + 7 * day
  // From the acceptance on she may cancel for two hours, and they end with the shoot's beginning.
  const lastCall = beginsAt - 2 * hour
  // Who called it off before it began knows by then whether to go, and so does the other: waiting pays for neither.
  const isAskedAhead = refund !== undefined && refund.askedAt < beginsAt
  const decidedAt = isAskedAhead ? Math.min(tomorrow, beginsAt) : tomorrow
  const byRule = refund?.amount ? OrderStatus.paidBack : OrderStatus.toShoot
  // Without money to decide about, the order stands again at once: another reason to cancel may come up before the shoot.
  const refusedAt = isAskedAhead && !refund.amount ? changedAt : decidedAt
  const ways: SomeStatuses<Due> = {
    toPay: { to: OrderStatus.calledOff, at: order.payUntil },
    toConfirm: { to: OrderStatus.calledOff, at: Math.min(tomorrow, changedAt < lastCall ? lastCall : beginsAt) },
    toShoot: { to: OrderStatus.toDeliver, at: endsAt },
    toReceive: { to: OrderStatus.toRate, at: nextWeek },
    deliveredElsewhere: { to: OrderStatus.toRate, at: nextWeek },
    refundAsked: { to: OrderStatus.paidBack, at: decidedAt },
    // Once it has begun, nobody but the two knows whether it takes place: there she has to appeal herself.
    refundRefused: { to: isAskedAhead ? byRule : OrderStatus.toShoot, at: refusedAt },
    // An appeal does not put off what was to come without it.
    appealed: { to: byRule, at: Math.min(refusedAt, refund?.decideBy ?? decidedAt) },
  }
  return rowOf(OrderStatus, ways, status)
}

/** The same, as phones read it. */
export const nextKeys = (next: Due | undefined) => ({
  next_status: next?.to ?? '',
  next_tm: next ? timeText(next.at) : '',
})

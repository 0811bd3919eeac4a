import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { day, hour, timeText } from '../clock.ts'
import type { Order } from '../tables/orders.ts'
import { isAskedAhead } from './orderStatuses.ts'

export interface Due {
  to: OrderStatus
  at: number
}

/** The next step of an order if neither side acts, and when. `deadlineOf` tells whether it happens. */
export function nextByClock(order: Order): Due | undefined {
  const { status, changedAt, beginsAt, endsAt, refund } = order
  const tomorrow = changedAt + day
  const nextWeek = changedAt + 7 * day
  // An acceptance by then leaves the customer the full two hours to cancel, which the beginning of the shoot would cut short.
  const lastCall = beginsAt - 2 * hour
  // A refund asked for before the shoot is decided when it begins at the latest: both sides have to know whether to go.
  const askedAhead = isAskedAhead(order)
  const decidedAt = askedAhead ? Math.min(tomorrow, beginsAt) : tomorrow
  const byRule = refund?.amount ? OrderStatus.paidBack : OrderStatus.toShoot
  // If the rules give nothing back, a refusal takes effect at once: the customer may still cancel for another reason.
  const refusedAt = askedAhead && !refund?.amount ? changedAt : decidedAt
  const ways: SomeStatuses<Due> = {
    toPay: { to: OrderStatus.calledOff, at: order.payUntil },
    toConfirm: { to: OrderStatus.calledOff, at: Math.min(tomorrow, changedAt < lastCall ? lastCall : beginsAt) },
    toShoot: { to: OrderStatus.toDeliver, at: endsAt },
    toReceive: { to: OrderStatus.toRate, at: nextWeek },
    deliveredElsewhere: { to: OrderStatus.toRate, at: nextWeek },
    refundAsked: { to: OrderStatus.paidBack, at: decidedAt },
    // Once the shoot has begun, only the two sides know whether it takes place, so the customer has to appeal.
    refundRefused: { to: askedAhead ? byRule : OrderStatus.toShoot, at: refusedAt },
    // An appeal does not postpone the decision.
    appealed: { to: byRule, at: Math.min(refusedAt, refund?.decideBy ?? decidedAt) },
  }
  return rowOf(OrderStatus, ways, status)
}

/** The next status and its time, in the fields that phones read. */
export const nextKeys = (next: Due | undefined) => ({
  next_status: next?.to ?? '',
  next_tm: next ? timeText(next.at) : '',
})

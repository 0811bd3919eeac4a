import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { cancelRuleFor } from '../../src/agreed/cancelRules.ts'
import { commissionPercent, dayPercent, fenOf, firstOrderPercent, share } from '../../src/agreed/prices.ts'
import type { RefundReason } from '../../src/agreed/refundReasons.ts'
import { day, dayText, hour } from '../clock.ts'
import type { Order, RefundWish } from '../tables/orders.ts'
import type { Package, SeriesForm } from '../tables/series.ts'

/** The price of a package on the day of its shoot, in fen. */
export const basicPrice = ({ price_float_days }: SeriesForm, item: Package, beginsAt: number) =>
  share(fenOf(item.basic_price) ?? 0, dayPercent(price_float_days, dayText(beginsAt)))

export const priceUnder = (activity: BookingSource, basic: number) =>
  activity === BookingSource.firstOrder ? share(basic, firstOrderPercent) : basic

export const commissionOf = ({ activity, total }: Order) =>
  activity === BookingSource.directSale ? 0 : share(total, commissionPercent)

/** The cancellation rule that applies if the customer asks for a refund now. */
export const cancelRuleNow = ({ settledAt, createdAt, beginsAt }: Order, now: number, reason?: RefundReason) =>
  cancelRuleFor({
    reason,
    hoursBooked: (now - (settledAt ?? createdAt)) / hour,
    daysAhead: (beginsAt - now) / day,
  })

export function refundFor(order: Order, reason: RefundReason, now: number): Pick<RefundWish, 'amount' | 'clause'> {
  const { text, percent } = cancelRuleNow(order, now, reason)
  return { clause: text, amount: share(order.total, percent) }
}

import { cancelRuleFor } from '../../src/agreed/cancelRules.ts'
import { day, dayText, hour } from '../clock.ts'
import { fenOf, share } from '../money/fen.ts'
import { Activity, type Order, type RefundReason, type RefundWish } from '../tables/orders.ts'
import type { Package, SeriesForm } from '../tables/series.ts'

/** What the platform keeps of a package, in percent. Direct sales are free of it. */
const commission = 13

/** The price of a package on the day of its shoot, in fen. */
export function basicPrice({ price_float_days }: SeriesForm, item: Package, beginsAt: number): number {
  const percent = Number(price_float_days[dayText(beginsAt)])
  return share(fenOf(item.basic_price) ?? 0, percent > 0 ? percent : 100)
}

/** The first order costs a tenth less. */
export const priceUnder = (activity: Activity, basic: number) =>
  activity === Activity.firstOrder ? share(basic, 90) : basic

export const commissionOf = ({ activity, total }: Order) =>
  activity === Activity.directSale ? 0 : share(total, commission)

/** The rule by which the customer gets money back if he asks now. */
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

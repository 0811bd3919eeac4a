import { day, dayText, hour } from '../clock.ts'
import { fenOf, share } from '../money/fen.ts'
import { Activity, type Order, RefundReason, type RefundWish } from '../tables/orders.ts'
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

/** Reasons that give all of it back: nobody is to blame, or the photographer. */
const goodReasons: Readonly<Record<string, string>> = {
  [RefundReason.weather]: '自然灾害或极端气候可全额退款',
  [RefundReason.illness]: '本人或直系亲属重病或发生意外可全额退款',
  [RefundReason.photographersWish]: '摄影师单方面原因可全额退款',
}

const byNotice = [
  { days: 30, percent: 100 },
  { days: 15, percent: 50 },
  { days: 7, percent: 20 },
]

/** What the customer gets back if he asks now, by the rule that gives him most. */
export function refundFor(order: Order, choice: string, now: number): Pick<RefundWish, 'amount' | 'clause'> {
  const all = (clause: string) => ({ clause, amount: order.total })
  if (goodReasons[choice]) return all(goodReasons[choice])
  if (now - (order.settledAt ?? order.createdAt) <= 2 * hour) return all('预定时起2小时内可全额退款')
  const rule = byNotice.find(({ days }) => order.beginsAt - now >= days * day)
  if (!rule) return { clause: '不足7天取消不予退款', amount: 0 }
  const { days, percent } = rule
  return { clause: `提前${days}天取消可获得${percent}%退款`, amount: share(order.total, percent) }
}

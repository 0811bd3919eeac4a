import { RefundReason, refundReasons } from './refundReasons.ts'

interface Cancellation {
  reason?: RefundReason
  hoursBooked: number
  /** Until the shoot begins. */
  daysAhead: number
}

export interface CancelRule {
  /**
   * The app sends it when the customer has read the rule and agreed. It contains the percentage, because a customer who was shown
   * another one has not agreed to this rule. The text may be reworded at any time.
   */
  name: string
  text: string
  /** What the customer gets back. */
  percent: number
  holds: (cancellation: Cancellation) => boolean
}

const rule = (percent: number, when: string, text: string, holds: CancelRule['holds']): CancelRule => ({
  name: `${percent}% ${when}`,
  text,
  percent,
  holds,
})
const { photographersWish, weather, illness } = RefundReason

const byTime = [
  rule(100, 'at first', '预定时起2小时内可全额退款', ({ hoursBooked, daysAhead }) => hoursBooked <= 2 && daysAhead > 0),
  rule(100, '30 days ahead', '提前30天取消可获得100%退款', ({ daysAhead }) => daysAhead >= 30),
  rule(50, '15 days ahead', '提前15天取消可获得50%退款', ({ daysAhead }) => daysAhead >= 15),
  rule(20, '7 days ahead', '提前7天取消可获得20%退款', ({ daysAhead }) => daysAhead >= 7),
  rule(0, 'later', '不足7天取消不予退款', () => true),
]
/** Once the shoot has begun, a reason needs proof: the customer may have the photos by then. */
function forReason(given: RefundReason, when: string, text: string) {
  const { proof } = refundReasons[given]
  return rule(100, when, text, ({ reason, daysAhead }) => reason === given && (daysAhead > 0 || proof !== undefined))
}
const byReason = [
  forReason(photographersWish, 'by photographer', '摄影师单方面原因可全额退款'),
  forReason(weather, 'by weather', '自然灾害或极端气候可全额退款'),
  forReason(illness, 'by illness', '本人或直系亲属重病或发生意外可全额退款'),
]

/** Shown below the rules: most of them no longer apply once the shoot has begun. */
export const onceBegun = '拍摄开始后，2小时内全额退款不再适用，除需提供证明的原因外均不予退款。'

/** What a customer gets back after cancelling a shoot, in the order in which the rules are shown. */
export const cancelRules: readonly CancelRule[] = [...byTime, ...byReason]

/** The rule that gives the customer most. If several give the same, one about the reason comes before one about the time. */
export const cancelRuleFor = (cancellation: Cancellation) =>
  [...byReason, ...byTime]
    .filter(({ holds }) => holds(cancellation))
    .reduce((best, next) => (next.percent > best.percent ? next : best))

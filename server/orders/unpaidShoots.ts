import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { Refusal } from '../call.ts'
import { day, minute, timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Trades } from '../money/trades.ts'
import type { Order } from '../tables/orders.ts'
import { gaveWay } from './orderStatuses.ts'

/** Unpaid shoots that a customer may hold at one photographer. */
const mostUnpaid = 10
/** How many of them may lapse in a week: more would close the calendar for others. */
const mostLapsed = 3
/** How long an order that was never paid for counts against the customer. */
export const rememberedFor = 7 * day

/** A customer's unpaid orders at a photographer. */
export const unpaidShoots = ({ relations }: Ground, customer: string, photographer: string): Order[] =>
  relations.shootsOf(photographer).filter((order) => order.status === OrderStatus.toPay && order.customer === customer)

/** Those whose payment may be on its way, which only the providers know. */
export async function shootsInPayment(
  server: Ground & { readonly trades: Trades },
  customer: string,
  photographer: string,
): Promise<string[]> {
  const ids = unpaidShoots(server, customer, photographer).map(({ id }) => id)
  const answers = await Promise.all(ids.map((id) => server.trades.learn(id)))
  return ids.filter((_, index) => answers[index] === 'unknown')
}

/**
 * How often the customer has blocked a time without paying. Comparing times is fine: orders that were replaced by another choice count
 * only if they add up to days, and then each day like a lapsed order.
 */
function timesKept(ended: readonly Order[], now: number): number {
  const recent = ended.filter(({ changedAt }) => changedAt + rememberedFor > now)
  const compared = recent.filter(gaveWay)
  const length = compared.reduce((sum, { createdAt, changedAt }) => sum + changedAt - createdAt, 0)
  return recent.length - compared.length + Math.floor(length / day)
}

/** Keeps customers from blocking a calendar without paying. `unpaid`: their unpaid orders besides the new one. */
export function checkUnpaid({ relations, clock }: Ground, customer: string, photographer: string, unpaid: number) {
  const now = clock.now()
  const ended = relations
    .ordersAsCustomer(customer)
    .filter((order) => order.photographer === photographer && order.status === OrderStatus.calledOff && !order.paidAt)
  const kept = timesKept(ended, now)
  if (kept < mostLapsed) {
    if (unpaid < mostUnpaid) return
    throw new Refusal(Answer.notAllowed, '请先支付已有订单')
  }
  const ends = ended.map(({ changedAt }) => changedAt + rememberedFor).sort((one, other) => one - other)
  const free = ends.find((end) => timesKept(ended, end) < mostLapsed) ?? now
  const [, month, date, time] = /-0?(\d+)-0?(\d+) (\d\d:\d\d)/.exec(timeText(free + minute)) ?? []
  throw new Refusal(Answer.notAllowed, `您多次预订该摄影师后未支付，${month}月${date}日${time}后可再次预订`)
}

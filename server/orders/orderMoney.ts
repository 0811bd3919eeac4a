import { type RewardParts, rewardFriends } from '../money/rewards.ts'
import type { Order } from '../tables/orders.ts'
import { commissionOf } from './orderPrice.ts'

export interface MoneyParts extends RewardParts {
  /** Payments move orders, so no more of them is known here. */
  readonly trades: { payBack(order: Order, amount: number): void }
}

/*
 * What was paid lies with the order until the photos are received or the shoot is called off. Then all of it leaves.
 */

/** The photographer has earned it, and whoever has brought the two together gets his part from the platform. */
export function keepIncome(server: MoneyParts, order: Order): undefined {
  const { ledger } = server
  const commission = commissionOf(order)
  ledger.move(`income ${order.id}`, `order ${order.id}`, `balance ${order.photographer}`, order.total - commission)
  ledger.move(`commission ${order.id}`, `order ${order.id}`, 'platform', commission)
  rewardFriends(server, order)
}

export function payBackAll({ trades }: MoneyParts, order: Order): undefined {
  trades.payBack(order, order.total)
}

/** What the rules give the customer; the photographer keeps the rest, without commission. */
export function payBackPart({ ledger, trades }: MoneyParts, order: Order): undefined {
  const amount = order.refund?.amount ?? 0
  trades.payBack(order, amount)
  ledger.move(`kept ${order.id}`, `order ${order.id}`, `balance ${order.photographer}`, order.total - amount)
}

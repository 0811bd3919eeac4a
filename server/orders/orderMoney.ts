import { type RewardParts, rewardFriends } from '../money/rewards.ts'
import type { Order } from '../tables/orders.ts'
import { commissionOf } from './orderPrice.ts'

export interface MoneyParts extends RewardParts {
  /** Not the whole type: `trades.ts` imports `orderMoves.ts`, which imports this file. */
  readonly trades: { payBack(order: Order, amount: number): void }
}

/*
 * Escrow: the payment stays in the purse of the order until the photos are accepted or the shoot is called off. Then all of it leaves.
 */

/** Pays the photographer, less the commission. The platform rewards users who have brought the two sides here. */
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

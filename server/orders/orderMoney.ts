import type { LocalServer } from '../app.ts'
import type { Order } from '../tables/orders.ts'
import { commissionOf } from './orderPrice.ts'

/*
 * What was paid lies with the order until the photos are received or the shoot is called off. Then all of it leaves.
 */

/** The photographer has earned it. */
export function keepIncome({ ledger }: LocalServer, order: Order): undefined {
  const commission = commissionOf(order)
  ledger.move(`income ${order.id}`, `order ${order.id}`, `balance ${order.photographer}`, order.total - commission)
  ledger.move(`commission ${order.id}`, `order ${order.id}`, 'platform', commission)
}

export function payBackAll({ trades }: LocalServer, order: Order): undefined {
  trades.payBack(order, order.total)
}

/** What the rules give the customer; the photographer keeps the rest, without commission. */
export function payBackPart({ ledger, trades }: LocalServer, order: Order): undefined {
  const amount = order.refund?.amount ?? 0
  trades.payBack(order, amount)
  ledger.move(`kept ${order.id}`, `order ${order.id}`, `balance ${order.photographer}`, order.total - amount)
}

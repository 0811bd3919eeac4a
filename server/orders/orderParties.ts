import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import type { Order, Side } from '../tables/orders.ts'
import { stepText } from './orderStatuses.ts'

/** The order that a request names, and the side that asks. For other users it does not exist. */
export function findOrder({ store }: Ground, call: Call): { order: Order; party: Side } {
  const order = store.tables.orders.get(call.text('order_id'))
  const { username } = call.me
  if (order?.customer === username) return { order, party: 'customer' }
  if (order?.photographer === username) return { order, party: 'photographer' }
  throw new Refusal(Answer.gone, '订单不存在')
}

/** For actions that only one side may take, in any status. */
export function findOwnOrder(server: Ground, call: Call, party: Side): Order {
  const found = findOrder(server, call)
  if (found.party !== party) throw new Refusal(Answer.notAllowed, '当前状态不可操作')
  return found.order
}

/** For a step that comes too late. It names the status: the user may have taken another step on another phone. */
export const hasMovedOn = ({ status }: Order, deed = '操作') =>
  new Refusal(Answer.notAllowed, `订单现为“${stepText(status)}”，不可${deed}`)

/** For steps that one side can take while the order is in one of these states. */
export function findOrderIn(server: Ground, call: Call, party: Side, statuses: readonly string[]): Order {
  const order = findOwnOrder(server, call, party)
  if (!statuses.includes(order.status)) throw hasMovedOn(order)
  return order
}

import type { LocalServer } from '../app.ts'
import { type Call, Refusal } from '../call.ts'
import type { Album, Order, Selection } from '../tables/orders.ts'

export type Party = 'customer' | 'photographer'

/** The order that a request names, and which side of it asks. To everybody else it does not exist. */
export function findOrder({ store }: LocalServer, call: Call): { order: Order; party: Party } {
  const order = store.tables.orders.get(call.text('order_id'))
  const { username } = call.me
  if (order?.customer === username) return { order, party: 'customer' }
  if (order?.photographer === username) return { order, party: 'photographer' }
  throw new Refusal('5003', '订单不存在')
}

/** For steps that one side can take while the order is in one of these states. */
export function findOrderIn(server: LocalServer, call: Call, party: Party, statuses: readonly string[]): Order {
  const found = findOrder(server, call)
  if (found.party !== party || !statuses.includes(found.order.status)) throw new Refusal('4001', '当前状态不可操作')
  return found.order
}

export const albumOf = ({ store }: LocalServer, orderId: string): Album =>
  store.tables.albums.get(orderId) ?? { orderId, unedited: [], refined: [], clips: [] }

export const selectionOf = ({ store }: LocalServer, orderId: string): Selection =>
  store.tables.selections.get(orderId) ?? { orderId, recommended: [] }

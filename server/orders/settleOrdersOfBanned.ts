import { booked, OrderStatus, refunding } from '../../src/agreed/OrderStatus.ts'
import type { Order } from '../tables/orders.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { isAskedAhead, undelivered } from './orderStatuses.ts'
import { refundOnBan } from './refundOnBan.ts'

/** Moves on the orders that wait for a banned user, who can take no more steps. */
export function settleOrdersOfBanned(server: OrderParts, username: string) {
  const { relations } = server
  for (const order of [...relations.ordersAsPhotographer(username)]) goOnWithoutPhotographer(server, order)
  for (const order of [...relations.ordersAsCustomer(username)]) goOnWithoutCustomer(server, order)
}

/**
 * Refunds the customer in full, whatever refund was asked for before. A customer who has the photos can still accept them for a week:
 * see `deadlineOf`.
 */
function goOnWithoutPhotographer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay) moveOrder(server, id, OrderStatus.calledOff, 'staff')
  if (!undelivered.includes(status)) return
  moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund: refundOnBan(server, order, 'photographer') })
}

/** Cancels a future shoot like a customer's change of mind. Photos that wait for the customer's choice count as accepted. */
function goOnWithoutCustomer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay || status === OrderStatus.toConfirm) {
    moveOrder(server, id, OrderStatus.calledOff, 'staff')
  } else if (booked.includes(status) || isDecided(order)) {
    const refund: Order['refund'] = isAskedAhead(order)
      ? { ...order.refund, cause: 'appeal' }
      : refundOnBan(server, order, 'customer')
    moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund })
  } else if (status === OrderStatus.toChoose) {
    moveOrder(server, id, OrderStatus.toRate, 'staff')
  }
}

/** Whether the ban settles the refund. One asked for before the shoot is paid by the rules. A later one is rejected if it is in appeal. */
const isDecided = (order: Order) =>
  refunding.includes(order.status) && (order.status === OrderStatus.appealed || isAskedAhead(order))

import { booked, OrderStatus, refunding } from '../../src/agreed/OrderStatus.ts'
import type { Order, RefundWish } from '../tables/orders.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { undelivered } from './orderStatuses.ts'
import { refundOnBan } from './refundOnBan.ts'

/** A banned user takes no step any more. His orders go on without him, wherever only he could have moved them. */
export function settleOrdersOfBanned(server: OrderParts, username: string) {
  const { relations } = server
  for (const order of [...relations.ordersAsPhotographer(username)]) goOnWithoutPhotographer(server, order)
  for (const order of [...relations.ordersAsCustomer(username)]) goOnWithoutCustomer(server, order)
}

/**
 * All that was paid goes back. He is the reason, whatever the customer may have asked for before. Who has his photos has a week to say
 * that they are good: `deadlineOf`.
 */
function goOnWithoutPhotographer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay) moveOrder(server, id, OrderStatus.calledOff, 'staff')
  if (!undelivered.includes(status)) return
  moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund: refundOnBan(server, order, 'photographer') })
}

/** A shoot to come ends as if he had called it off himself. Photos that wait for his choice count as received. */
function goOnWithoutCustomer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay || status === OrderStatus.toConfirm) {
    moveOrder(server, id, OrderStatus.calledOff, 'staff')
  } else if (booked.includes(status) || isDecided(order)) {
    const asked: Order['refund'] = isAskedAhead(order) ? { ...order.refund, cause: 'appeal' } : undefined
    const refund = asked ?? refundOnBan(server, order, 'customer')
    moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund })
  } else if (status === OrderStatus.toChoose) {
    moveOrder(server, id, OrderStatus.toRate, 'staff')
  }
}

const isAskedAhead = (order: Order): order is Order & { refund: RefundWish } =>
  order.refund !== undefined && order.refund.askedAt < order.beginsAt

/** What was asked for before the shoot goes by the rules. Of an appeal that came later, the ban is the staff's answer: a no. */
const isDecided = (order: Order) =>
  refunding.includes(order.status) && (order.status === OrderStatus.appealed || isAskedAhead(order))

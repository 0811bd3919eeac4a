import { booked, OrderStatus, refunding } from '../../src/agreed/OrderStatus.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import type { Order } from '../tables/orders.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { refundFor } from './orderPrice.ts'
import { undelivered } from './orderStatuses.ts'

/** Whoever is banned takes no step any more: his orders go on without him, wherever only he could have moved them. */
export function goOnWithout(server: OrderParts, username: string) {
  const { relations } = server
  for (const order of [...relations.ordersAsPhotographer(username)]) goOnWithoutPhotographer(server, order)
  for (const order of [...relations.ordersAsCustomer(username)]) goOnWithoutCustomer(server, order)
}

/** All that was paid goes back. He is the reason, whatever the customer may have asked for before. */
function goOnWithoutPhotographer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay) moveOrder(server, id, OrderStatus.calledOff, 'staff')
  if (!undelivered.includes(status)) return
  const refund = calledOff(server, order, RefundReason.photographersWish, '摄影师账号已停用')
  moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund })
}

/** A shoot to come ends as if he had called it off himself. Photos that wait for his choice count as received. */
function goOnWithoutCustomer(server: OrderParts, order: Order) {
  const { id, status } = order
  if (status === OrderStatus.toPay || status === OrderStatus.toConfirm) {
    moveOrder(server, id, OrderStatus.calledOff, 'staff')
  } else if (booked.includes(status) || refunding.includes(status)) {
    // What he had asked for before, the platform grants: the photographer may have refused it.
    const asked: Order['refund'] = order.refund && { ...order.refund, cause: 'appeal' }
    const refund = asked ?? calledOff(server, order, RefundReason.changedMind, '客户账号已停用')
    moveOrder(server, id, OrderStatus.paidBack, 'staff', { refund })
  } else if (status === OrderStatus.toChoose) {
    moveOrder(server, id, OrderStatus.toRate, 'staff')
  }
}

/** `rule`: the reason by which the amount is found. */
function calledOff({ clock }: OrderParts, order: Order, rule: RefundReason, otherReason: string) {
  const askedAt = clock.now()
  return { askedAt, choice: RefundReason.other, otherReason, cause: 'ban' as const, ...refundFor(order, rule, askedAt) }
}

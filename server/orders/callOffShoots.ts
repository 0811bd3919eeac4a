import { OrderStatus } from '../tables/orders.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { refundFor } from './orderPrice.ts'
import { undelivered } from './orderStatuses.ts'

/** Of a photographer who has been banned. Nobody else could move them on, so all that was paid goes back. */
export function callOffShoots(server: OrderParts, photographer: string) {
  const now = server.clock.now()
  for (const order of [...server.relations.ordersAsPhotographer(photographer)]) {
    if (order.status === OrderStatus.toPay) moveOrder(server, order.id, OrderStatus.calledOff, 'staff')
    if (!undelivered.includes(order.status)) continue
    // He is the reason, whatever the customer may have asked for before.
    const refund = { askedAt: now, choice: '5', otherReason: '摄影师账号已停用', ...refundFor(order, '4', now) }
    moveOrder(server, order.id, OrderStatus.paidBack, 'staff', { refund })
  }
}

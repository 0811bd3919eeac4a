import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import { isLost } from './orderStatuses.ts'

/** The photographer's own, or a friend's: somebody was promised something for it. */
export const isByLink = ({ activity }: Pick<Order, 'activity'>) =>
  activity === BookingSource.directSale || activity === BookingSource.friendsLink

/** Not paid for yet, and cheaper for being the first. */
export const holdsDiscount = ({ status, activity }: Order) =>
  status === OrderStatus.toPay && activity === BookingSource.firstOrder

/** So far the customer has paid nothing for it, or he has got back all that he had paid. */
function hasCostNothing(order: Order): boolean {
  const { status, refund, total } = order
  if (status === OrderStatus.paidBack || isLost(order)) return refund === undefined || refund.amount === total
  return status === OrderStatus.toPay || status === OrderStatus.calledOff || status === OrderStatus.turnedDown
}

/**
 * Whether the customer's next order costs less, as his first. One that has cost nothing does not count, nor one by a link, which has
 * no such discount. Only one order at a time has it: while that one is not paid for, it gives way to what he chooses instead at the
 * same photographer, and nobody else's is cheaper.
 */
export function isFirstOrder({ relations }: Ground, customer: string, photographer?: string): boolean {
  const orders = relations.ordersAsCustomer(customer)
  const holder = orders.find(holdsDiscount)
  return holder ? holder.photographer === photographer : isNew(orders)
}

const isNew = (orders: readonly Order[]) => orders.every((order) => hasCostNothing(order) || isByLink(order))

/** The customer's other order without which an unpaid one would cost less. */
export function discountHolderFor({ relations }: Ground, { status, activity, customer }: Order): Order | undefined {
  if (status !== OrderStatus.toPay || activity !== BookingSource.usual) return undefined
  const orders = relations.ordersAsCustomer(customer)
  return isNew(orders) ? orders.find(holdsDiscount) : undefined
}

import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import { isLost } from './orderStatuses.ts'

/** Booked by a link of the photographer, who then pays no commission, or of a friend, who gets a reward. */
export const isByLink = ({ activity }: Pick<Order, 'activity'>) =>
  activity === BookingSource.directSale || activity === BookingSource.friendsLink

/** Booked by any link, also on a first order. That one has the discount, so only the friend gets a reward. */
export const hasLink = (order: Pick<Order, 'activity' | 'sharer'>) => isByLink(order) || order.sharer !== undefined

/** An unpaid order with the first-order discount. */
export const holdsDiscount = ({ status, activity }: Order) =>
  status === OrderStatus.toPay && activity === BookingSource.firstOrder

/** The customer has paid nothing so far, or gets everything back. */
function hasCostNothing(order: Order): boolean {
  const { status, refund, total } = order
  if (status === OrderStatus.paidBack || isLost(order)) return refund === undefined || refund.amount === total
  return status === OrderStatus.toPay || status === OrderStatus.calledOff || status === OrderStatus.turnedDown
}

/**
 * Whether the customer's next order gets the first-order discount. Earlier orders that cost nothing do not count, nor those by a link,
 * which have no such discount. Only one unpaid order at a time holds it: a new choice at the same photographer replaces that order,
 * and other photographers give no discount meanwhile.
 */
export function isFirstOrder({ relations }: Ground, customer: string, photographer?: string): boolean {
  const orders = relations.ordersAsCustomer(customer)
  const holder = orders.find(holdsDiscount)
  return holder ? holder.photographer === photographer : isNew(orders)
}

const isNew = (orders: readonly Order[]) => orders.every((order) => hasCostNothing(order) || isByLink(order))

/** The customer's other unpaid order that holds the discount, if this one would get it otherwise. */
export function discountHolderFor({ relations }: Ground, { status, activity, customer }: Order): Order | undefined {
  if (status !== OrderStatus.toPay || activity !== BookingSource.usual) return undefined
  const orders = relations.ordersAsCustomer(customer)
  return isNew(orders) ? orders.find(holdsDiscount) : undefined
}

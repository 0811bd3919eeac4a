import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'

/** What a customer has booked of a photographer's time and not paid for: it gives way to what he chooses instead. */
export const unpaidShoots = ({ relations }: Ground, customer: string, photographer: string): Order[] =>
  relations.shootsOf(photographer).filter((order) => order.status === OrderStatus.toPay && order.customer === customer)

/** It came to nothing, and the customer has got back all that he had paid, if anything. */
function hasCostNothing({ status, refund, total }: Order): boolean {
  if (status === OrderStatus.paidBack) return refund === undefined || refund.amount === total
  return status === OrderStatus.calledOff || status === OrderStatus.turnedDown
}

/**
 * Whether the next order would be the customer's first, which costs less. One that has cost nothing does not count, nor do those
 * that give way to the next one: who only changes the hour keeps his discount.
 */
export const isFirstOrder = ({ relations }: Ground, customer: string, replaced: readonly Order[]): boolean =>
  relations.ordersAsCustomer(customer).every((order) => hasCostNothing(order) || replaced.includes(order))

import type { Ground } from '../ground.ts'
import { type Order, OrderStatus } from '../tables/orders.ts'

/** What a customer has booked of a photographer's time and not paid for: it gives way to what he chooses instead. */
export const unpaidShoots = ({ relations }: Ground, customer: string, photographer: string): Order[] =>
  relations.shootsOf(photographer).filter((order) => order.status === OrderStatus.toPay && order.customer === customer)

/**
 * Whether the next order would be the customer's first, which costs less. One that was given up unpaid does not count, nor do
 * those that give way to it: who only changes the hour keeps his discount.
 */
export const isFirstOrder = ({ relations }: Ground, customer: string, replaced: readonly Order[]): boolean =>
  relations
    .ordersAsCustomer(customer)
    .every(
      (order) => (order.status === OrderStatus.calledOff && order.paidAt === undefined) || replaced.includes(order),
    )

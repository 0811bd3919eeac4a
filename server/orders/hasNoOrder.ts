import type { LocalServer } from '../app.ts'
import type { Account } from '../tables/people.ts'

/** Whether the next order would be the customer's first, which costs less. One that was given up unpaid does not count. */
export const hasNoOrder = ({ relations }: LocalServer, { username }: Account): boolean =>
  relations.ordersAsCustomer(username).every((order) => order.status === '20' && order.paidAt === undefined)

import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Ground } from '../ground.ts'
import { average } from '../records/values.ts'
import { evaluationPatience } from '../relations.ts'
import type { Story } from '../tables/entries.ts'
import type { CameristEvaluation, Order, Side } from '../tables/orders.ts'

/** The evaluations that one side may read. The other side's is hidden until both have rated, or for a while. */
export function evaluationsFor(
  { store, relations, clock }: Ground,
  order: Order,
  side: Side,
): { story?: Story; evaluation?: CameristEvaluation } {
  const story = relations.evaluationOf(order.id)
  const evaluation = store.tables.cameristEvaluations.get(order.id)
  const isOld = (at: number) => clock.now() - at > evaluationPatience
  const isSeen = (by: Side, at: number) => side === by || order.status === OrderStatus.ratedByBoth || isOld(at)
  return {
    ...(story && isSeen('customer', story.publishedAt) && { story }),
    ...(evaluation && isSeen('photographer', evaluation.at) && { evaluation }),
  }
}

/** Average of the stars that photographers gave a customer, as far as the customer may read them. */
export function customerScore(server: Ground, username: string): number | undefined {
  const { orders } = server.store.tables
  const read = server.relations.ratingsOf(username).flatMap(({ orderId }) => {
    const order = orders.get(orderId)
    return (order && evaluationsFor(server, order, 'customer').evaluation) ?? []
  })
  return average(read.map(({ stars }) => stars))
}

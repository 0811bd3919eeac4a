import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { Refusal } from '../call.ts'
import type { Trades } from '../money/trades.ts'
import type { Order } from '../tables/orders.ts'
import { deadlineOf } from './deadlineOf.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'

type TimedParts = OrderParts & { readonly trades: Trades }

/** Takes the steps whose deadlines have passed. After the server was down for long, there may be several. */
async function catchUp(server: TimedParts, id: string) {
  const { store, clock, trades } = server
  for (;;) {
    const order = store.tables.orders.get(id)
    const next = order && deadlineOf(server, order)
    if (!next || next.at > clock.now()) return
    // The payment may have arrived without its notification: ask the provider before cancelling.
    const answer = order.status === OrderStatus.toPay ? await trades.learn(id) : 'unpaid'
    if (store.tables.orders.get(id)?.status !== order.status) continue
    if (answer !== 'unpaid') return
    moveOrder(server, id, next.to, 'clock')
  }
}

/** For trying the app: lets the next deadline of an order pass now. */
export async function hurry(server: TimedParts, order: Order): Promise<Order> {
  const { store, clock, trades } = server
  const { id, status, beginsAt, endsAt } = order
  const next = deadlineOf(server, order)
  if (!next) throw new Refusal(Answer.notAllowed, '该订单不在等待时间')
  if (status === OrderStatus.toPay) {
    const answer = await trades.learn(id)
    const after = store.tables.orders.get(id)
    if (after && after.status !== status) return after
    if (answer !== 'unpaid') throw new Refusal(Answer.notConfirmed, '正在确认支付结果')
  }
  const now = clock.now()
  // If the order waits for the end of the shoot, the shoot ends now.
  const shoot = next.at === endsAt ? { beginsAt: now + beginsAt - endsAt, endsAt: now } : {}
  return moveOrder(server, id, next.to, 'clock', shoot)
}

/** At the start and once a minute. One order that fails stops no other. */
export async function letTimePass(server: TimedParts) {
  for (const { id } of server.relations.waitingForTime()) {
    await catchUp(server, id).catch((error) => console.error(error))
  }
}

import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import { day } from '../clock.ts'
import { type Order, OrderStatus } from '../tables/orders.ts'
import { moveOrder } from './orderMoves.ts'

interface Due {
  to: OrderStatus
  at: number
}

/** Where an order goes by itself when nobody does anything, and when. */
export function nextByClock(order: Order): Due | undefined {
  const { status, changedAt, beginsAt, endsAt, refund } = order
  const tomorrow = changedAt + day
  const nextWeek = changedAt + 7 * day
  const ways: { [status in OrderStatus]?: Due } = {
    1: { to: OrderStatus.calledOff, at: order.payUntil },
    3: { to: OrderStatus.calledOff, at: Math.min(tomorrow, beginsAt) },
    5: { to: OrderStatus.toDeliver, at: endsAt },
    11: { to: OrderStatus.toRate, at: nextWeek },
    12: { to: OrderStatus.toRate, at: nextWeek },
    31: { to: OrderStatus.paidBack, at: tomorrow },
    33: { to: OrderStatus.toShoot, at: tomorrow },
    34: { to: refund?.amount ? OrderStatus.paidBack : OrderStatus.toShoot, at: tomorrow },
  }
  return ways[status]
}

/** Takes the steps of time that are due, one after the other: after a long sleep there may be several. */
async function catchUp(server: LocalServer, id: string) {
  const { store, clock, trades } = server
  for (;;) {
    const order = store.tables.orders.get(id)
    const next = order && nextByClock(order)
    if (!next || next.at > clock.now()) return
    // Somebody may have paid, and nobody has told us.
    const answer = order.status === OrderStatus.toPay ? await trades.learn(id) : 'unpaid'
    if (store.tables.orders.get(id)?.status !== order.status) continue
    if (answer !== 'unpaid') return
    moveOrder(server, id, next.to, 'clock')
  }
}

/** Lets the next deadline of an order pass now: for whoever tries the app and has no days to wait. */
export async function hurry(server: LocalServer, order: Order): Promise<Order> {
  const { store, clock, trades } = server
  const { id, status, beginsAt, endsAt } = order
  const next = nextByClock(order)
  if (!next) throw new Refusal('4001', '该订单不在等待时间')
  if (status === OrderStatus.toPay) {
    const answer = await trades.learn(id)
    const after = store.tables.orders.get(id)
    if (after && after.status !== status) return after
    if (answer !== 'unpaid') throw new Refusal('5005', '正在确认支付结果')
  }
  const now = clock.now()
  // Where it waits for the end of the shoot, that is now.
  const shoot = next.at === endsAt ? { beginsAt: now + beginsAt - endsAt, endsAt: now } : {}
  return moveOrder(server, id, next.to, 'clock', shoot)
}

/** At the start and once a minute. One order that fails stops no other. */
export async function letTimePass(server: LocalServer) {
  for (const { id } of server.relations.waitingForTime()) {
    await catchUp(server, id).catch((error) => console.error(error))
  }
}

import { expect, it } from 'vitest'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import { Refusal } from '../call.ts'
import { TestPhone } from '../chat/testPhone.ts'
import type { Order } from '../tables/orders.ts'
import { startTestServer } from '../testing.ts'
import { type Mover, moveOrder, takeStep } from './orderMoves.ts'

/**
 * From, to, who may, and who gets the card: C customer, P photographer, T clock, $ payment provider, S staff. A small letter: the card
 * tells of the side's own step, and its phones do not ring.
 */
const table = `
1 3 $ Pc,  1 5 $ Pc,   1 20 T C,  1 20 C -
3 5 P Cp,  3 4 P C,    3 20 T CP, 4 32 $ CP
5 6 T P,   5 31 C P,   31 32 P Cp, 31 32 T CP
31 33 P C, 33 34 C Pc, 33 5 T CP, 34 32 T CP, 34 5 T CP
6 8 P C,   8 8 P C,    6 12 P C,   8 10 C P,  10 10 C P,  10 11 P C, 11 11 P C
11 13 C Pc, 11 13 T CP, 12 13 C Pc, 12 13 T CP
13 14 C P, 13 15 P C,  14 16 P Cp, 15 16 C Pc
1 20 S C,  3 32 S CP,  5 32 S CP, 6 32 S CP, 8 32 S CP
10 32 S CP, 12 32 S CP, 31 32 S CP, 33 32 S CP, 34 32 S CP
3 20 S CP, 8 13 S P,   33 32 T CP, 11 32 T CP
1 3 T CP, 1 5 T CP`

const rows = table
  .trim()
  .split(/,\s*|\n/)
  .map((row) => row.split(' ') as [from: OrderStatus, to: OrderStatus, by: keyof typeof movers, tells: string])
const movers = { C: 'customer', P: 'photographer', T: 'clock', $: 'provider', S: 'staff' } as const
/** Statuses in which the purse of the order is empty. */
const ends = ['4', '13', '20', '32']

async function start() {
  const { server } = await startTestServer()
  const { store, relations, ledger } = server
  const model = relations.ordersAsCustomer('100000301').find(({ status }) => status === '5')
  const booking = store.tables.bookings.get(model?.id ?? '')
  if (!model || !booking) throw new Error('No order')
  let count = 0
  /** An order in that status, and paid unless it waits for the payment. */
  const orderIn = (status: OrderStatus): Order => {
    const id = `${model.id}${++count}`
    store.tables.bookings.put({ ...booking, orderId: id })
    const refund = { askedAt: 0, amount: 5000, clause: '', choice: RefundReason.otherPlans, otherReason: '' }
    const order = store.tables.orders.put({ ...model, id, status, refund, lastSteps: {} })
    if (status === '1') return order
    store.tables.trades.put({ id: `${id}-1`, orderId: id, mode: 'p001', amount: order.total, state: 'paid' })
    // The money of an order that was turned down is on its way back to the customer.
    if (status !== '4') ledger.move(`payment ${id}-1`, 'outside', `order ${id}`, order.total)
    return order
  }
  const isNews = (messageId: string) => store.tables.messages.get(messageId)?.frame.isRead !== 1
  /** The cards by receiver, as in the table. */
  const letters = () =>
    store.tables.letters.all().map(({ owner, messageId }) => {
      const side = owner === model.customer ? 'C' : 'P'
      return isNews(messageId) ? side : side.toLowerCase()
    })
  return { server, orderIn, letters }
}

it('moves an order as the table says: once, with its money, and a card to those concerned', async () => {
  const { server, orderIn, letters } = await start()
  for (const [from, to, by, tells] of rows) {
    const order = orderIn(from)
    const before = letters().length
    const mover: Mover = movers[by]
    const isSide = mover === 'customer' || mover === 'photographer'
    const name = `${from} to ${to} by ${mover}`
    if (isSide) expect([name, takeStep(server, order, mover, from, to)]).toEqual([name, true])
    else moveOrder(server, order.id, to, mover)
    const moved = server.store.tables.orders.get(order.id) as Order
    expect([name, moved.status, letters().slice(before).sort().join('') || '-']).toEqual([name, to, tells])
    if (ends.includes(to)) expect([name, server.ledger.holds(`order ${order.id}`)]).toEqual([name, 0])
    // A choice or a delivery may be repeated, which is a new step.
    if (!isSide || from === to) continue
    expect([name, takeStep(server, moved, mover, from, to)]).toEqual([name, false])
    expect([name, letters().length - before]).toEqual([name, tells.replace('-', '').length])
  }
})

it('allows no status changes but these', async () => {
  const { server, orderIn } = await start()
  const known = new Set(rows.map(([from, to, by]) => `${from} ${to} ${movers[by]}`))
  const statuses = Object.values(OrderStatus)
  for (const from of statuses) {
    const order = orderIn(from)
    for (const to of statuses) {
      for (const mover of Object.values(movers)) {
        if (!known.has(`${from} ${to} ${mover}`)) {
          expect(() => moveOrder(server, order.id, to, mover), `${from} to ${to} by ${mover}`).toThrow(Refusal)
        }
      }
    }
    expect(server.store.tables.orders.get(order.id)).toBe(order)
  }
})

it('tells a user’s other phone about a step that sends no card, and names the new status if that phone acts on the old one', async () => {
  const { server, address, signIn } = await startTestServer()
  const photographer = await signIn('12000000201')
  const order = server.relations.ordersAsPhotographer('100000201').find(({ status }) => status === '3') as Order
  const cards = () => server.store.tables.letters.all().filter(({ owner }) => owner === '100000201').length
  const phone = await TestPhone.open(address, photographer)
  const before = cards()
  takeStep(server, order, 'photographer', '3', '4')
  await phone.next(({ ctrl, data }) => ctrl === 'order' && data.order_id === order.id)
  expect(cards()).toBe(before)
  const now = server.store.tables.orders.get(order.id) as Order
  expect(() => takeStep(server, now, 'photographer', '3', '5')).toThrow('订单现为“已拒单”，不可操作')
})

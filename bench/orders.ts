/*
 * Drives a real server in a temporary folder and turns what it writes and how long it takes into
 * figures with limits. One server serves the whole run, so the order of the measurements counts:
 * first an order is moved through its steps, then a delivery is sized, and last the table of
 * orders is filled for the bookings. Writes are counted in bytes, while bookings are compared as a
 * ratio of two times.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { day, hour, midnightBefore } from '../server/clock.ts'
import { createServer } from '../server/createServer.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { bookShoot } from '../server/orders/bookShoot.ts'
import { moveOrder } from '../server/orders/orderMoves.ts'
import { photosOf } from '../server/orders/orderPhotos.ts'
import { hashOfToken } from '../server/people/sessions.ts'
import type { Order } from '../server/tables/orders.ts'
import type { Series } from '../server/tables/series.ts'
import { OrderStatus } from '../src/agreed/OrderStatus.ts'
import { RefundReason } from '../src/agreed/refundReasons.ts'
import { bytesWritten } from './bytesWritten.ts'
import { deliverySize } from './delivery.ts'
import type { Figure } from './Figure.ts'

const few = 100
const many = 10_000
const tries = 200
const seriesId = 's1007'

/** The most that a step of an order with a big album writes. */
async function mostWritten(server: LocalServer): Promise<number> {
  const { store, clock, http, relations } = server
  const { orderPhotos, sessions } = store.tables
  const own = relations.ordersAsCustomer('100000301')
  // Takes the first order in that status. The cast hides the case of none, so the seed data must
  // hold an order in each status asked for here.
  const find = (status: string) => own.find((order) => order.status === status) as Order
  const photos = photosOf(server, find('8'), 'unedited')
  if (photos.length < 300) throw new Error('The album is small')
  const order = find('6')
  // The copies keep all but their order id, which gives this order the big album of the other one.
  for (const photo of photos) orderPhotos.put({ ...photo, orderId: order.id })
  const { photographer: username } = order
  // The table holds only the hash, while the cookie below carries the plain token.
  sessions.put({ tokenHash: hashOfToken('bench'), username, lastSeen: clock.now() })
  const send = async () => {
    const payload = { order_id: order.id, refine_list: photos.slice(0, 9).map(({ picture }) => picture.url) }
    const headers = { cookie: `username=${username}; Token=bench` }
    const answer = await http.inject({ method: 'POST', url: '/orders/recommend_refine/', payload, headers })
    // A refused request would write little and pass for a cheap step, so it has to throw.
    if (answer.json().ret !== '90') throw new Error(answer.body)
  }
  const paid = find('5')
  const refund = {
    askedAt: clock.now(),
    amount: 5000,
    clause: '提前7天取消可获得20%退款',
    choice: RefundReason.other,
    otherReason: '',
  }
  // The steps must run one after another in this order: each move starts from the status that the
  // step before has left. The last two belong to a second order, which goes from paid to a refund.
  const steps = [
    send,
    () => moveOrder(server, order.id, '10', 'customer'),
    () => moveOrder(server, order.id, '11', 'photographer'),
    () => moveOrder(server, order.id, '13', 'customer'),
    () => moveOrder(server, order.id, '14', 'customer'),
    () => moveOrder(server, paid.id, '31', 'customer', { refund }),
    () => moveOrder(server, paid.id, '32', 'photographer'),
  ]
  let most = 0
  for (const step of steps) most = Math.max(most, await bytesWritten(step))
  return most / 1000
}

/** Fills up with finished orders of one series, and tells what a booking takes among them. */
function bookingTime(server: LocalServer, count: number): number {
  const { store, relations, accounts } = server
  const { orders } = store.tables
  const [model] = relations.salesOf(seriesId).filter(({ status }) => status === OrderStatus.ratedByBoth)
  if (!model) throw new Error('No finished order')
  store.inOneGo(() => {
    // Counts on from what the series already has: with 100 in place, a fill up to 10,000 adds the
    // ids 100 to 9999, and a second fill up to 100 adds nothing.
    for (let index = relations.salesOf.count(seriesId); index < count; index++) {
      orders.put({ ...model, id: `${index}`, paidAt: model.createdAt - index * 1000 })
    }
  })
  const customer = accounts.ofMobile('12000000306')
  if (!customer) throw new Error('No customer')
  const series = store.tables.entries.get(seriesId) as Series
  // With every weekday open, the day picked below can be booked on whatever date this runs.
  store.tables.entries.put({ ...series, form: { ...series.form, workdays: [0, 1, 2, 3, 4, 5, 6] } })
  const afternoon = midnightBefore(server.clock.now()) + 100 * day + 16 * hour
  // Even rounds ask for 16:00 and odd ones for 17:00, so no round repeats the choice before it.
  const times = Array.from({ length: tries }, (_, index) => {
    // Another hour each time. It replaces the customer's last choice, which is unpaid.
    const beginsAt = afternoon + (index % 2) * hour
    const start = performance.now()
    bookShoot(server, customer, { seriesId, packageNum: 1, beginsAt, activity: '1' })
    return performance.now() - start
  })
  // The median, so that a few slow rounds do not count: of 200 sorted times it is the one at index
  // 100.
  return times.sort((one, other) => one - other)[tries / 2] ?? Number.NaN
}

/** What orders cost the server, with large albums and thousands of older orders. */
export async function benchOrders(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-bench-'))
  const server = await createServer({ folder })
  try {
    const size = await mostWritten(server)
    const [waiting] = server.store.tables.orders.all().filter(({ status }) => status === OrderStatus.toDeliver)
    if (!waiting) throw new Error('No order waits for its photos')
    const delivery = await deliverySize(server, waiting)
    // This result is dropped. The call fills the table and warms up the code, which would
    // otherwise make the early time too long and the ratio too good.
    bookingTime(server, few)
    const early = bookingTime(server, few)
    const late = bookingTime(server, many)
    return [
      { name: 'What a delivery of 300 photos writes', value: delivery, limit: 200, unit: 'KB' },
      { name: 'The most that a step of an order writes', value: size, limit: 4, unit: 'KB' },
      { name: 'A booking among 10,000 orders, against 100', value: late / early, limit: 2, unit: '×' },
    ]
  } finally {
    // The server closes before its folder goes, and both happen even if a measurement throws.
    await server.close()
    rmSync(folder, { recursive: true })
  }
}

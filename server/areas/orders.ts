/*
 * Registers the routes for booking a shoot, hiding a cancelled order, listing a user's orders as
 * customer or as photographer, and reading a single order. Orders are looked up with the caller in
 * hand, through `findOrder`, `findOrderIn` or `relations`, and go out through `orderRecord`, which
 * is told which side is asking. Booking and reading an unpaid order both wait for outside news
 * first, and take their decisions on the tables only after that wait.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { OrderStatus, underWay } from '../../src/agreed/OrderStatus.ts'
import { type Call, Envelope, Refusal } from '../call.ts'
import { timeOf } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { bookShoot } from '../orders/bookShoot.ts'
import { findOrder, findOrderIn } from '../orders/orderParties.ts'
import { photosOf } from '../orders/orderPhotos.ts'
import { gaveWay, stillOpen } from '../orders/orderStatuses.ts'
import { shootsInPayment } from '../orders/unpaidShoots.ts'
import { orderRecord } from '../records/orderRecord.ts'
import type { Order } from '../tables/orders.ts'

/** More than there are statuses. */
const mostStatuses = 40

/**
 * A difference of 0 falls through `||`, so shoots that begin at the same moment are ordered by id
 * and keep their places from one request to the next.
 */
const soonestFirst = (one: Order, other: Order) => one.beginsAt - other.beginsAt || one.id.localeCompare(other.id)
const latestFirst = (one: Order, other: Order) => soonestFirst(other, one)

/** The photographer has a day to answer these, so they come first. */
const toAnswer: readonly string[] = [OrderStatus.toConfirm, OrderStatus.refundAsked]
/**
 * `true` counts as 1: an order to answer against any other gives 0 - 1 = -1 and goes first. Two of
 * the same sort give 0, which leaves the choice to the next comparison.
 */
const toAnswerFirst = (one: Order, other: Order) =>
  Number(toAnswer.includes(other.status)) - Number(toAnswer.includes(one.status))

/** Booking a shoot, and the orders of both sides. */
export function ordersArea(server: LocalServer) {
  const { store, relations, trades } = server

  server.on('POST', '/orders/generate_order/', 'user', async (call) => {
    const beginsAt = timeOf(call.text('begin_datetime', 19))
    if (beginsAt === undefined) throw new Refusal(Answer.unfit, '拍摄时间有误')
    const seriesId = call.text('spu_id', 20)
    const wish = {
      seriesId,
      packageNum: Number(call.text('sku_id', 10)),
      beginsAt,
      // Bookings from the wish list name no source. They get the first-order discount, as on the page of the series.
      activity: call.optionalText('activity_type', 2) ?? BookingSource.firstOrder,
      sharer: call.optionalText('share_user', 20),
      shownPrice: call.optionalText('shown_price', 12),
    }
    // An unknown series is not refused here: the photographer becomes empty, and `bookShoot` still
    // gets the id itself.
    const photographer = store.tables.entries.get(seriesId)?.author ?? ''
    // The last wait of this handler. What follows runs in one go, so no other request can slip in
    // between the check for lateness and the booking.
    const inPayment = await shootsInPayment(server, call.me.username, photographer)
    server.lateRequests.refuse(call, `booking ${photographer}`)
    const order = bookShoot(server, call.me, wish, inPayment)
    return new Envelope({ order_id: order.id })
  })

  /** Hides a cancelled order from the customer's lists. The photographer still sees it. */
  server.on('DELETE', '/orders/generate_order/', 'user', (call) => {
    const order = findOrderIn(server, call, 'customer', [OrderStatus.calledOff])
    // A repeated request finds the flag set and writes nothing.
    if (!order.isPutAway) store.tables.orders.put({ ...order, isPutAway: true })
  })

  // No status in the request means all of them. The result is a new array even then, so the
  // photographer's list below can sort it in place.
  const chosen = (call: Call, orders: readonly Order[]) => {
    const statuses = call.list('status', mostStatuses)
    return orders.filter(({ status }) => statuses.length === 0 || statuses.includes(status))
  }

  const isRefundedAlbum = (order: Order) =>
    order.status === OrderStatus.paidBack && photosOf(server, order, 'refined').length > 0

  server.on('GET', '/orders/consumer_order_show/', 'user', (call) => {
    const own = relations.ordersAsCustomer(call.me.username).filter((order) => !order.isPutAway)
    const withRefunded = call.optionalText('refunded_albums', 1) === '1'
    const refunded = withRefunded ? own.filter(isRefundedAlbum) : []
    // Both lists hold the same objects from `own`, so the set drops an order that was chosen by
    // its status and is a refunded album too.
    const orders = [...new Set([...chosen(call, own), ...refunded])]
    const isOpen = ({ status }: Order) => stillOpen.includes(status)
    // Open shoots on 3 and 5 June and closed ones on 1 and 2 June come out as 3, 5, 2, 1: the next
    // shoot on top, then the past backwards.
    const sorted = [
      ...orders.filter(isOpen).sort(soonestFirst),
      ...orders.filter((order) => !isOpen(order)).sort(latestFirst),
    ]
    return { orders_info_list: sorted.map((order) => orderRecord(server, order, 'customer', { isListed: true })) }
  })

  server.on('GET', '/orders/camerist_order_show/', 'user', (call) => {
    const wanted = call.list('status', mostStatuses)
    // One status under way among those asked for is enough to sort the soonest shoot first.
    // Without any status the list is latest first.
    const isAboutWork = underWay.some((status) => wanted.includes(status))
    // Phones name the days that they need: years of shoots would be a long answer.
    const since = timeOf(call.optionalText('since') ?? '') ?? Number.NEGATIVE_INFINITY
    // A missing bound becomes an infinity and shuts nothing out. `since` is included and `before`
    // is not, so two ranges that meet share no order.
    const before = timeOf(call.optionalText('before') ?? '') ?? Number.POSITIVE_INFINITY
    const orders = chosen(call, relations.ordersAsPhotographer(call.me.username)).filter(
      (order) => order.beginsAt >= since && order.beginsAt < before && !gaveWay(order),
    )
    const byDay = isAboutWork ? soonestFirst : latestFirst
    const sorted = orders.sort((one, other) => toAnswerFirst(one, other) || byDay(one, other))
    return { orders_info_list: sorted.map((order) => orderRecord(server, order, 'photographer', { isListed: true })) }
  })

  /** Asks the provider about an unpaid order first: the customer may have paid a moment ago. */
  const readOrder = async (call: Call) => {
    const { id, status } = findOrder(server, call).order
    // Only an order still to pay leads to a question to the provider. The order is then found
    // again, as its row may have changed during the wait.
    const isUnsure = status === OrderStatus.toPay && (await trades.learn(id)) === 'unknown'
    const { order, party } = findOrder(server, call)
    return { ...orderRecord(server, order, party), ...(isUnsure && { is_confirming: '1' }) }
  }

  server.on('GET', '/orders/notice_to_order_inform', 'user', readOrder)

  // The party is checked before `readOrder`, so a refused caller causes no question to the
  // provider.
  server.on('GET', '/orders/order_inform/', 'user', (call) => {
    if (findOrder(server, call).party !== 'customer') throw new Refusal(Answer.notAllowed, '仅客户可查看')
    return readOrder(call)
  })
}

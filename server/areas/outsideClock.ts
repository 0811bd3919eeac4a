/*
 * Serves a page with the user's unfinished orders from both sides, each with the step that comes
 * next or what it waits for, and a route that brings on the next step through `hurry`.
 * `deadlineOf` and `waitsFor` together decide which orders are listed, how they are sorted and
 * what their rows say.
 */
import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { deadlineOf } from '../orders/deadlineOf.ts'
import { hurry } from '../orders/orderClock.ts'
import { findOrder } from '../orders/orderParties.ts'
import { stepText } from '../orders/orderStatuses.ts'
import { type ClockRow, clockPage } from '../pages/clockPage.ts'
import type { Order } from '../tables/orders.ts'

/** What an order waits for if it has no deadline. An order with neither a deadline nor a row here is finished, and not listed. */
const waiting: SomeStatuses<string> = {
  turnedDown: '等待退款到账',
  toDeliver: '等待摄影师发片',
  toChoose: '等待客户选片',
  toRefine: '等待摄影师精修',
  toReceive: '等待摄影师补齐精修，或客户收片',
  toRate: '等待双方评价',
  ratedByCustomer: '等待摄影师评价',
  ratedByPhotographer: '等待客户评价',
}

/**
 * Gives nothing for a status without a row in `waiting`; the filter of the page relies on that.
 */
const waitsFor = ({ status }: Order) => rowOf(OrderStatus, waiting, status)

/** For trying the app: lets the next deadline of an order pass at once. */
export function outsideClockArea(server: LocalServer) {
  const { http, store, relations, sessions } = server
  const { accounts, bookings } = store.tables

  server.on(
    'POST',
    '/outside/clock/',
    'user',
    async (call) => (await hurry(server, findOrder(server, call).order)).status,
  )

  http.get('/outside/clock/', (request, reply) => {
    const account = sessions.accountOf(request, reply)
    // Without an account the page is still served, with an empty username and no nickname.
    const { username = '', nickname } = account ?? {}
    const orders = [...relations.ordersAsCustomer(username), ...relations.ordersAsPhotographer(username)]
    const open = orders.filter((order) => deadlineOf(server, order) || waitsFor(order))
    // Despite its name, 1 means that no deadline is set. Orders with one give 0 and come first,
    // even if another changed later; within each group the latest change leads.
    const isLate = (order: Order) => (deadlineOf(server, order) ? 0 : 1)
    open.sort((one, other) => isLate(one) - isLate(other) || other.changedAt - one.changedAt)
    const rows = open.map((order) => clockRow(order, username))
    return reply.type('text/html; charset=utf-8').send(clockPage(nickname, rows).text)
  })

  // The partner is whichever side the user is not. A missing booking or account leaves empty texts
  // instead of failing the whole page.
  function clockRow(order: Order, username: string): ClockRow {
    const { id, status, customer, photographer, beginsAt } = order
    const booking = bookings.get(id)
    const next = deadlineOf(server, order)
    return {
      id,
      title: booking?.form.title ?? '',
      item: booking?.item.package_title ?? '',
      partner: accounts.get(username === customer ? photographer : customer)?.nickname ?? '',
      shoot: timeText(beginsAt).slice(5, 16),
      picture: booking?.cover[0]?.url ?? '',
      step: stepText(status),
      next: next && `快进到「${stepText(next.to)}」`,
      waitsFor: waitsFor(order) ?? '',
    }
  }
}

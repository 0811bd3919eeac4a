import type { LocalServer } from '../app.ts'
import { timeText } from '../clock.ts'
import { nextByClock } from '../orders/nextByClock.ts'
import { hurry } from '../orders/orderClock.ts'
import { findOrder } from '../orders/orderParties.ts'
import { orderSteps } from '../orders/orderStatuses.ts'
import { type ClockRow, clockPage } from '../pages/clockPage.ts'
import type { Order, OrderStatus } from '../tables/orders.ts'

/** Who has to do something where time does nothing. Orders in other steps have come to their end. */
const waiting: { [status in OrderStatus]?: string } = {
  4: '等待退款到账',
  6: '等待摄影师发片',
  8: '等待客户选片',
  10: '等待摄影师精修',
  13: '等待双方评价',
  14: '等待摄影师评价',
  15: '等待客户评价',
}

/** Nobody who tries the app has days to wait: here they pass at once, for one order. */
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
    const { username = '', nickname } = account ?? {}
    const orders = [...relations.ordersAsCustomer(username), ...relations.ordersAsPhotographer(username)]
    const open = orders.filter((order) => nextByClock(order) || waiting[order.status])
    const isLate = (order: Order) => (nextByClock(order) ? 0 : 1)
    open.sort((one, other) => isLate(one) - isLate(other) || other.changedAt - one.changedAt)
    const rows = open.map((order) => rowOf(order, username))
    return reply.type('text/html; charset=utf-8').send(clockPage(nickname, rows).text)
  })

  function rowOf(order: Order, username: string): ClockRow {
    const { id, status, customer, photographer, beginsAt } = order
    const booking = bookings.get(id)
    const next = nextByClock(order)
    return {
      id,
      title: booking?.form.title ?? '',
      item: booking?.item.package_title ?? '',
      partner: accounts.get(username === customer ? photographer : customer)?.nickname ?? '',
      shoot: timeText(beginsAt).slice(5, 16),
      picture: booking?.cover[0]?.url ?? '',
      step: orderSteps[status].text,
      next: next && `快进到「${orderSteps[next.to].text}」`,
      waitsFor: waiting[status] ?? '',
    }
  }
}

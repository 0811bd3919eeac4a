import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { payModes } from '../../src/agreed/payModes.ts'
import { Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { findOwnOrder } from '../orders/orderParties.ts'
import { readTexts } from '../readTexts.ts'

/** Paying for an order, and how the server learns of it. */
export function paymentsArea(server: LocalServer) {
  const { store, trades, clock, http } = server

  server.on('POST', '/pay/payment/', 'user', async (call) => {
    const mode = call.text('pay_mode', 4)
    if (mode !== payModes.alipay && mode !== payModes.wechat) throw new Refusal(Answer.unfit, '不支持的支付方式')
    // Ask the provider first: the customer may have paid a moment ago, and must not pay twice.
    const state = await trades.learn(findOwnOrder(server, call, 'customer').id)
    if (state === 'unknown') throw new Refusal(Answer.outdated, '正在确认支付结果')
    const order = findOwnOrder(server, call, 'customer')
    // It may have been paid or cancelled on another phone.
    if (order.status !== OrderStatus.toPay)
      throw new Refusal(Answer.notAllowed, order.paidAt ? '该订单已支付' : '该订单已取消')
    if (order.payUntil <= clock.now()) throw new Refusal(Answer.notAllowed, '订单已超时，请重新预订')
    const title = store.tables.bookings.get(order.id)?.item.package_title ?? ''
    return trades.open(order, mode, title)
  })

  /** Webhook of the payment providers. They retry until the answer is "success". */
  http.post('/pay/notify/', (request, reply) => {
    const isTaken = trades.take(readTexts(request.body))
    return reply.type('text/plain; charset=utf-8').send(isTaken ? 'success' : 'failure')
  })

  /** Phones ask after each return from the payment page. `outdated`: the result is not known yet. */
  server.on('POST', '/orders/pay_order/', 'user', async (call) => {
    const order = findOwnOrder(server, call, 'customer')
    if (order.paidAt) return
    const state = await trades.learn(order.id)
    const { paidAt, status } = findOwnOrder(server, call, 'customer')
    if (paidAt) return
    if (state === 'unknown') throw new Refusal(Answer.outdated, '正在确认支付结果')
    if (state === 'paid') throw new Refusal(Answer.notAllowed, '订单已取消，款项将原路退回')
    if (status !== OrderStatus.toPay) throw new Refusal(Answer.notAllowed, '订单已取消')
    throw new Refusal(Answer.notConfirmed, '尚未支付')
  })
}

/*
 * Serves the pages on which a user pays or authorizes. Each route checks the signature of the
 * values in its query, and gives the page its details only if they match; otherwise the page is
 * still sent, but without them.
 */
import type { FastifyReply } from 'fastify'
import type { LocalServer } from '../LocalServer.ts'
import { moneyText } from '../money/moneyTexts.ts'
import { isSigned, type Signed } from '../money/signature.ts'
import { authorizePage } from '../pages/authorizePage.ts'
import { cashierPage } from '../pages/cashierPage.ts'
import type { Markup } from '../pages/html.ts'
import { alipayNumber } from './cashiers.ts'

/** Payment pages of the stand-ins for Alipay and WeChat. Their buttons post to `cashiersArea`. */
export function cashierPagesArea({ http, store, trades }: LocalServer) {
  const send = (reply: FastifyReply, page: Markup) => reply.type('text/html; charset=utf-8').send(page.text)

  /** The values that the shop has signed; none if the signature does not match. */
  const read = (text: string | undefined): Partial<Signed> => {
    // A missing parameter becomes the text 'undefined', which parses to one key without a
    // signature.
    const values = Object.fromEntries(new URLSearchParams(String(text)))
    return isSigned(values, trades.secret) ? values : {}
  }

  http.get('/outside/alipay/pay/', (request, reply) => {
    const { order_string } = request.query as Partial<Signed>
    const { out_trade_no: id, subject = '', total_amount: amount } = read(order_string)
    // The raw `order_string` goes along even when its values are rejected; the details need both
    // an id and an amount.
    return send(reply, cashierPage('alipay', { order_string }, id && amount ? { id, subject, amount } : undefined))
  })

  http.get('/outside/wechat/pay/', (request, reply) => {
    const params = request.query as Signed
    // The signed values carry just an id here, so subject and amount come from the stored trade,
    // which must already be registered.
    const trade = isSigned(params, trades.secret) ? store.tables.providerTrades.get(params.prepayid ?? '') : undefined
    return send(reply, cashierPage('wechat', params, trade && { ...trade, amount: moneyText(trade.amount) }))
  })

  http.get('/outside/alipay/authorize/', (request, reply) => {
    const { auth_info } = request.query as Partial<Signed>
    const { target_id } = read(auth_info)
    return send(reply, authorizePage(String(auth_info), target_id && alipayNumber(target_id)))
  })
}

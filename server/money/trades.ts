import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { type PayMode, payModes } from '../../src/agreed/payModes.ts'
import { fenOf } from '../../src/agreed/prices.ts'
import { callers } from '../callers.ts'
import { moveOrder, type OrderParts } from '../orders/orderMoves.ts'
import { secretOf } from '../store/secretOf.ts'
import type { Repayment, Trade } from '../tables/money.ts'
import type { Order } from '../tables/orders.ts'
import { moneyText } from './moneyTexts.ts'
import { isSigned, type Signed, sign } from './signature.ts'

/** The running number of a trade is that of its provider: so an order has one trade with each. */
const providers = {
  [payModes.alipay]: { name: 'alipay', number: 1 },
  [payModes.wechat]: { name: 'wechat', number: 2 },
}

/** What a provider says about a trade. `confirming`: money is on its way, but not confirmed yet. */
interface TradeReport {
  state: 'open' | 'confirming' | 'paid' | 'closed'
}

/**
 * Payments
 *
 * Only the provider knows whether an order is paid: it notifies us, or we ask. What the phone says is ignored. A payment is booked
 * once, by its trade. If the order no longer waits for it, it is refunded at once.
 */
export class Trades {
  private readonly table
  private readonly repayments
  private readonly tradesOf
  private readonly openTrades
  private readonly openRepayments
  /** For tests: a function that throws stands for a provider that does not answer. */
  interfere?: (question: string) => void

  constructor(private readonly server: OrderParts) {
    this.table = server.store.tables.trades
    this.repayments = server.store.tables.repayments
    this.tradesOf = this.table.indexBy((trade) => trade.orderId)
    this.openTrades = this.table.indexBy((trade) => (trade.state === 'open' ? 'open' : undefined))
    this.openRepayments = this.repayments.indexBy((repayment) => (repayment.isConfirmed ? undefined : 'open'))
    server.errands.everyMinute(() => this.settle())
  }

  get secret() {
    return secretOf(this.server.store, 'payments')
  }

  /** What the provider's app on the phone needs to take the money. A retry gets the same trade. */
  async open({ id: orderId, total: amount }: Order, mode: PayMode, subject: string) {
    const { name, number } = providers[mode]
    const id = `${orderId}-${number}`
    if (!this.table.has(id)) this.table.put({ id, orderId, mode, amount, state: 'open' })
    const timestamp = Math.floor(this.server.clock.now() / 1000)
    const trade = { out_trade_no: id, subject, total_amount: moneyText(amount) }
    if (mode === payModes.alipay) {
      const order = sign({ app_id: 'quovix', ...trade, timestamp: String(timestamp) }, this.secret)
      return String(new URLSearchParams(order))
    }
    await this.ask(name, 'order', trade)
    const params = { appid: 'wx-quovix', partnerid: '1900000001', prepayid: id, package: 'Sign=WXPay', noncestr: id }
    return { ...sign({ ...params, timestamp: String(timestamp) }, this.secret), timestamp }
  }

  /** Asks the providers about an order. `unknown`: one of them has given no clear answer yet. */
  async learn(orderId: string): Promise<'paid' | 'unpaid' | 'unknown'> {
    let answer: 'paid' | 'unpaid' | 'unknown' = 'unpaid'
    for (const trade of this.tradesOf(orderId)) {
      const state = trade.state === 'open' ? await this.ask(providers[trade.mode].name, 'query', idOf(trade)) : trade
      if (!state || state.state === 'confirming') {
        this.noteLate(trade)
        answer = 'unknown'
      } else if (state.state === 'paid') {
        this.receive(trade.id)
        return 'paid'
      }
    }
    return answer
  }

  /** Reads the trade anew: its payment may have been booked while the provider was asked. */
  private noteLate({ id }: Trade) {
    const trade = this.table.get(id)
    if (trade?.state === 'open' && !trade.isLate) callers.exit(() => this.table.put({ ...trade, isLate: true }))
  }

  /** A notification by a provider. Returns whether it is genuine. */
  take(values: Signed): boolean {
    const trade = this.table.get(values.out_trade_no ?? '')
    const isRight =
      isSigned(values, this.secret) &&
      values.trade_status === 'TRADE_SUCCESS' &&
      fenOf(values.total_amount ?? '') === trade?.amount
    if (isRight && trade) this.receive(trade.id)
    return isRight
  }

  /** Books a payment outside the caller's context: a used-up storage quota of the customer (`Allowance`) must not refuse it. */
  receive(id: string) {
    callers.exit(() => this.book(id))
  }

  private book(id: string) {
    const { store, ledger, clock } = this.server
    store.inOneGo(() => {
      const trade = this.table.get(id)
      if (!trade || trade.state === 'paid') return
      const { orderId, amount, mode } = trade
      this.table.put({ ...trade, state: 'paid' })
      ledger.move(`payment ${id}`, 'outside', `order ${orderId}`, amount)
      if (store.tables.orders.get(orderId)?.status !== OrderStatus.toPay) return this.repay(trade, amount)
      // A payment by the provider counts as the customer's own step, which sends no notification. A late one has to.
      const by = trade.isLate ? 'clock' : 'provider'
      const isConfirmedAtOnce = store.tables.bookings.get(orderId)?.form.flash === '1'
      moveOrder(this.server, orderId, isConfirmedAtOnce ? OrderStatus.toShoot : OrderStatus.toConfirm, by, {
        paidAt: clock.now(),
        paidBy: mode,
      })
    })
  }

  isKnown = (orderId: string): boolean => this.tradesOf.count(orderId) > 0

  /** Refunds by the provider that took the money. Call it in the transaction of the step that it belongs to. */
  payBack({ id, paidBy }: Order, amount: number) {
    const trade = this.tradesOf(id).find(({ mode, state }) => mode === paidBy && state === 'paid')
    if (!trade) throw new Error(`Order ${id} has no payment`)
    this.repay(trade, amount)
  }

  /** Also true for a payment that came too late for its order. */
  hasPaidBack(orderId: string): boolean {
    return this.tradesOf(orderId).some((trade) => this.repayments.has(repaymentOf(trade)))
  }

  private repay(trade: Trade, amount: number) {
    if (amount === 0) return
    const { store, ledger, errands } = this.server
    const { id: tradeId, orderId } = trade
    const num = repaymentOf(trade)
    ledger.move(`repaid ${num}`, `order ${orderId}`, 'outside', amount)
    const repayment = this.repayments.put({ num, tradeId, orderId, amount, isConfirmed: false })
    store.whenWritten(() => void errands.run(() => this.send(repayment)))
  }

  /** Repeated until the provider confirms it. Idempotent there: each refund number is paid once. */
  private async send(repayment: Repayment) {
    const { store, errands } = this.server
    const { num, tradeId, orderId, amount } = repayment
    const trade = this.table.get(tradeId)
    if (!trade || this.repayments.get(num)?.isConfirmed) return
    const question = { ...idOf(trade), out_request_no: num, refund_amount: moneyText(amount) }
    const answer = await this.ask(providers[trade.mode].name, 'refund', question)
    if (answer?.state === 'open') errands.later(3000, () => this.send(repayment))
    if (answer?.state !== 'closed') return
    store.inOneGo(() => {
      if (this.repayments.get(num)?.isConfirmed) return
      this.repayments.put({ ...repayment, isConfirmed: true })
      const order = store.tables.orders.get(orderId)
      if (order?.status === OrderStatus.turnedDown && order.paidBy === trade.mode)
        moveOrder(this.server, orderId, OrderStatus.paidBack, 'provider')
    })
  }

  /** Asks for payments whose notification was lost, closes trades of cancelled orders, and repeats open refunds. */
  private async settle() {
    const { orders } = this.server.store.tables
    for (const trade of this.openTrades('open')) {
      const isWaited = orders.get(trade.orderId)?.status === OrderStatus.toPay
      const answer = await this.ask(providers[trade.mode].name, isWaited ? 'query' : 'close', idOf(trade))
      if (isWaited && (!answer || answer.state === 'confirming')) this.noteLate(trade)
      if (answer?.state === 'paid') this.receive(trade.id)
      if (answer?.state === 'closed') this.table.put({ ...trade, state: 'closed' })
    }
    for (const repayment of this.openRepayments('open')) await this.send(repayment)
  }

  /** Undefined if the provider does not answer. */
  private async ask(provider: string, question: string, values: Signed): Promise<TradeReport | undefined> {
    try {
      this.interfere?.(question)
      const url = `/outside/${provider}/${question}/`
      const response = await this.server.http.inject({
        method: 'POST',
        url,
        payload: sign({ ...values, question }, this.secret),
      })
      return response.statusCode === 200 ? response.json() : undefined
    } catch {
      return undefined
    }
  }
}

const idOf = ({ id }: Trade) => ({ out_trade_no: id })
const repaymentOf = ({ id }: Trade) => `${id}-r`

import { type PayMode, payModes } from '../../src/agreed/payModes.ts'
import { fenOf } from '../../src/agreed/prices.ts'
import { callers } from '../callers.ts'
import { minute } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { moneyText } from '../money/moneyTexts.ts'
import { isSigned, type Signed, sign } from '../money/signature.ts'
import { ShortLived } from '../people/shortLived.ts'
import { readTexts } from '../readTexts.ts'
import type { ProviderTrade } from '../tables/money.ts'

/** How long a provider takes to pay a refund, and to confirm a payment that it first reports as pending. */
const repayingTime = 3000
const confirmingTime = 10_000
const questionLife = 15 * minute
/** Pauses before the retries of a payment notification. */
const pauses = [2000, 4000, 8000, 16_000]

/** A user's id at Alipay. */
export const alipayNumber = (username: string) => `2088${username}`

/** Stand-ins of Alipay and WeChat: they take payments, answer queries of the shop, and notify it (webhook). */
export function cashiersArea(server: LocalServer) {
  const { store, http, clock, errands, trades: shop } = server
  const { providerTrades } = store.tables

  /** Outside of the caller's storage quota (`Allowance`), because a provider is another company. */
  const save = (trade: ProviderTrade) => callers.exit(() => providerTrades.put(trade))

  const answered = new ShortLived<boolean>(server, questionLife)

  const stateOf = ({ state, confirmedAt = 0 }: ProviderTrade) =>
    state === 'paid' && confirmedAt > clock.now() ? 'confirming' : state

  const tellShop = async (id: string, tries = 0): Promise<void> => {
    const trade = providerTrades.get(id)
    if (!trade) return
    const values = {
      out_trade_no: id,
      trade_no: `T${id}`,
      pay_mode: trade.mode,
      total_amount: moneyText(trade.amount),
      trade_status: 'TRADE_SUCCESS',
    }
    const answer = await http.inject({ method: 'POST', url: '/pay/notify/', payload: sign(values, shop.secret) })
    const pause = pauses[tries]
    if (answer.body !== 'success' && pause) errands.later(pause, () => tellShop(id, tries + 1))
  }

  /** Takes a payment. `isLate`: the provider confirms it only after `confirmingTime`. */
  const pay = async (id: string, isLate: boolean): Promise<'paid' | 'paid before' | 'refused'> => {
    const trade = providerTrades.get(id)
    if (trade?.state !== 'open') return trade?.state === 'paid' ? 'paid before' : 'refused'
    save({ ...trade, state: 'paid', confirmedAt: clock.now() + (isLate ? confirmingTime : 0) })
    if (isLate) errands.later(confirmingTime, () => tellShop(id))
    else await tellShop(id)
    return 'paid'
  }

  const register = (mode: PayMode, { out_trade_no: id = '', subject = '', total_amount = '' }: Signed) => {
    const amount = fenOf(total_amount)
    if (amount && !providerTrades.has(id)) {
      save({ id, mode, subject, amount, state: 'open', repaid: {} })
    }
  }

  http.post('/outside/alipay/pay/', async (request) => {
    const { order_string, result } = readTexts(request.body)
    const order = Object.fromEntries(new URLSearchParams(order_string))
    if (!isSigned(order, shop.secret)) return { resultStatus: '4000' }
    register(payModes.alipay, order)
    if (result === '6001' || result === '6002') return { resultStatus: result }
    if (result !== '9000' && result !== '8000') return { resultStatus: '4000' }
    const outcome = await pay(order.out_trade_no ?? '', result === '8000')
    return { resultStatus: { paid: result, 'paid before': '5000', refused: '4000' }[outcome] }
  })

  http.post('/outside/wechat/pay/', async (request) => {
    const { result, ...order } = readTexts(request.body)
    if (!isSigned(order, shop.secret)) return { errCode: -1 }
    if (result !== '0') return { errCode: result === '-2' ? -2 : -1 }
    return { errCode: (await pay(order.prepayid ?? '', false)) === 'paid' ? 0 : -1 }
  })

  /** Tells the user's Alipay id, once the user has agreed. Each signed question is answered once, and expires. */
  http.post('/outside/alipay/authorize/', (request) => {
    const { auth_info } = readTexts(request.body)
    const question = Object.fromEntries(new URLSearchParams(auth_info))
    const { sign: signature = '', target_id = '', timestamp } = question
    const isFresh = clock.now() - Number(timestamp) < questionLife && !answered.get(signature)
    if (!isSigned(question, shop.secret) || !target_id || !isFresh) return { resultStatus: '4000' }
    answered.put(signature, true)
    const user_id = alipayNumber(target_id)
    return { resultStatus: '9000', result: `success=true&result_code=200&user_id=${user_id}`, user_id }
  })

  /** Queries by the shop. It signs the question's name, too: the signed order, which the customer's phone has, is not enough. */
  for (const [provider, mode] of Object.entries(payModes)) {
    const answer = (question: string, find: (trade: ProviderTrade | undefined, values: Signed) => string) =>
      http.post(`/outside/${provider}/${question}/`, (request, reply) => {
        const values = readTexts(request.body)
        if (values.question !== question || !isSigned(values, shop.secret)) return reply.code(403).send({})
        return { state: find(providerTrades.get(values.out_trade_no ?? ''), values) }
      })

    answer('order', (_, values) => {
      register(mode, values)
      return 'open'
    })
    answer('query', (trade) => (trade ? stateOf(trade) : 'open'))
    /** Also closes a payment that the provider has not seen yet: its page may still be open on a phone. */
    answer('close', (trade, { out_trade_no: id = '' }) => {
      const known = trade ?? { id, mode, subject: '', amount: 0, state: 'open', repaid: {} }
      return stateOf(known.state === 'open' ? save({ ...known, state: 'closed' }) : known)
    })
    /** Idempotent: each refund number is paid once. `closed`: the customer has the money. */
    answer('refund', (trade, { out_request_no: num = '', refund_amount = '' }) => {
      const amount = fenOf(refund_amount) ?? 0
      const known = trade?.repaid[num]
      if (known) return known.at + repayingTime <= clock.now() ? 'closed' : 'open'
      if (!trade || stateOf(trade) !== 'paid') return 'refused'
      const before = Object.values(trade.repaid).reduce((sum, repaid) => sum + repaid.amount, 0)
      if (before + amount > trade.amount) return 'refused'
      save({ ...trade, repaid: { ...trade.repaid, [num]: { amount, at: clock.now() } } })
      return 'open'
    })
  }
}

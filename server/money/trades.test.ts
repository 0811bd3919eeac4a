import { expect, it, onTestFinished } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day, timeText } from '../clock.ts'
import { createServer } from '../createServer.ts'
import { startTestServer, Visitor } from '../testing.ts'
import { sign } from './signature.ts'

const sugar = '100000304'

async function start() {
  const { server, address, visitor } = await startTestServer()
  await visitor.login(sugar)
  const { clock, store } = server
  const book = async (days = 100, time = '10:00') => {
    const begin_datetime = `${timeText(clock.now() + days * day).slice(0, 10)} ${time}:00`
    const wish = { spu_id: 's1027', sku_id: '1', begin_datetime, activity_type: '1' }
    const { order_id } = await visitor.post('/orders/generate_order/', wish)
    return String(order_id)
  }
  const open = async (order_id: string, pay_mode = 'p001') =>
    (await visitor.post('/pay/payment/', { order_id, pay_mode })).data
  const payAtAlipay = (order_string: unknown, result = '9000') =>
    visitor.post('/outside/alipay/pay/', { order_string, result })
  const statusOf = (id: string) => store.tables.orders.get(id)?.status
  return { server, address, visitor, book, open, payAtAlipay, statusOf }
}

it('books a payment after a restart that arrived while the server went down', async () => {
  const { server, visitor, book, open, payAtAlipay, statusOf } = await start()
  const id = await book()
  const text = await open(id)
  // The server stops before the notification of the provider arrives.
  server.trades.take = () => false
  expect((await payAtAlipay(text)).resultStatus).toBe('9000')
  expect(statusOf(id)).toBe('1')
  await server.close()
  const again = await createServer({ folder: server.store.folder })
  onTestFinished(() => again.close())
  const other = new Visitor(await again.listen(0))
  other.cookie = visitor.cookie
  expect(again.store.tables.orders.get(id)?.status).toBe('5')
  expect((await other.post('/orders/pay_order/', { order_id: id })).ret).toBe('90')
  expect((await other.post('/outside/alipay/pay/', { order_string: text, result: '9000' })).resultStatus).toBe('5000')
  expect(again.ledger.holds(`order ${id}`)).toBe(109_900)
})

it('keeps one payment of an order and refunds the others, by whichever provider', async () => {
  const { server, visitor, book, open, payAtAlipay, statusOf } = await start()
  const id = await book()
  const [text, params] = [await open(id), await open(id, 'p002')]
  const replies = await Promise.all([
    payAtAlipay(text),
    visitor.post('/outside/wechat/pay/', { ...params, result: '0' }),
    payAtAlipay(text),
  ])
  expect(replies).toEqual([{ resultStatus: '9000' }, { errCode: 0 }, { resultStatus: '5000' }])
  expect(statusOf(id)).toBe('5')
  expect(server.ledger.holds(`order ${id}`)).toBe(109_900)
  expect(server.store.tables.repayments.all().filter(({ orderId }) => orderId === id)).toMatchObject([
    { amount: 109_900 },
  ])

  // An order whose payment is still being confirmed is not replaced.
  const waiting = await book(102)
  expect(await payAtAlipay(await open(waiting), '8000')).toEqual({ resultStatus: '8000' })
  expect((await visitor.post('/outside/clock/', { order_id: waiting })).ret).toBe(Answer.notConfirmed)
  expect((await visitor.post('/pay/payment/', { order_id: waiting, pay_mode: 'p002' })).ret).toBe(Answer.outdated)
  await book(102, '11:00')
  expect(statusOf(waiting)).toBe('1')

  const late = await book(104)
  const cashier = await open(late)
  await book(104, '11:00')
  expect(await payAtAlipay(cashier, '8000')).toEqual({ resultStatus: '8000' })
  expect(statusOf(late)).toBe('20')
  const ask = async () => (await visitor.post('/orders/pay_order/', { order_id: late })).errmsg
  await server.runMinuteJobs()
  expect(await ask()).toBe('正在确认支付结果')
  server.clock.advance(11_000)
  expect(await ask()).toBe('订单已取消，款项将原路退回')
  expect(server.ledger.holds(`order ${late}`)).toBe(0)
  expect((await visitor.get('/orders/order_inform/', { order_id: late })).data.refund_price).toBe('1099')
})

it('keeps a payment that is booked while the provider is asked about it in vain', async () => {
  const { server, visitor, book, open } = await start()
  const id = await book()
  await open(id)
  server.trades.interfere = (question) => {
    if (question !== 'query') return
    server.trades.receive(`${id}-1`)
    throw new Error('No answer')
  }
  await visitor.get('/orders/order_inform/', { order_id: id })
  expect(server.store.tables.trades.get(`${id}-1`)?.state).toBe('paid')
})

it('takes no money on a payment page that is still open when its order was replaced', async () => {
  const { server, book, open, payAtAlipay, statusOf } = await start()
  const old = await open(await book())
  const id = await book(100, '11:00')
  await server.runMinuteJobs()
  expect(await payAtAlipay(old)).toEqual({ resultStatus: '4000' })
  expect(await payAtAlipay(await open(id))).toEqual({ resultStatus: '9000' })
  expect(statusOf(id)).toBe('5')
})

it('refuses forged notifications, and the provider refuses queries with the signature of a payment page', async () => {
  const { server, visitor, book, open, payAtAlipay, statusOf } = await start()
  const id = await book()
  const text = await open(id)
  const order = Object.fromEntries(new URLSearchParams(text))
  const call = {
    out_trade_no: `${id}-1`,
    trade_no: 'T',
    pay_mode: 'p001',
    total_amount: '1099.00',
    trade_status: 'TRADE_SUCCESS',
  }
  const calls = [
    call,
    { ...order, ...call },
    { ...sign(call, 'another key') },
    // Signed, but with another amount, an unknown trade or another state.
    sign({ ...call, total_amount: '1.00' }, server.trades.secret),
    sign({ ...call, out_trade_no: '1-1' }, server.trades.secret),
    sign({ ...call, trade_status: 'WAIT_BUYER_PAY' }, server.trades.secret),
  ]
  for (const body of calls) {
    const headers = { 'content-type': 'application/json' }
    const reply = await visitor.fetch('/pay/notify/', { method: 'POST', headers, body: JSON.stringify(body) })
    expect(await reply.text()).toBe('failure')
  }
  expect(statusOf(id)).toBe('1')
  for (const question of ['order', 'query', 'close', 'refund'])
    expect(await visitor.post(`/outside/alipay/${question}/`, { ...order, question })).toEqual({})
  expect(await payAtAlipay(text)).toEqual({ resultStatus: '9000' })

  // The name of a package may contain what looks like other values.
  const signed = sign({ out_trade_no: 'a', subject: 'b&trade_status=TRADE_SUCCESS' }, server.trades.secret)
  const read = { out_trade_no: 'a', subject: 'b', trade_status: 'TRADE_SUCCESS' }
  expect(sign(read, server.trades.secret).sign).not.toBe(signed.sign)
})

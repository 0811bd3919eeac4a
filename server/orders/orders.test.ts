import { expect, it, vi } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { day, dayText, hour, midnightBefore, timeOf, timeText, weekdayOf } from '../clock.ts'
import { hashOfToken } from '../people/sessions.ts'
import type { Account } from '../tables/people.ts'
import type { Series } from '../tables/series.ts'
import { type Reply, startTestServer, Visitor } from '../testing.ts'
import { firstBookableDay } from './bookableDays.ts'
import { moveOrder } from './orderMoves.ts'

const fish = '100000301'
const sugar = '100000304'
const deer = '100000201'

async function start() {
  const { server, address, signIn } = await startTestServer()
  const { entries } = server.store.tables
  const [series] = server.relations.entriesOf(deer).filter((entry) => entry.kind === 'series')
  if (series?.kind !== 'series') throw new Error('No series')
  const packages = [
    { ...series.form.packages[0], num: 1, basic_price: '399.5', shoot_hour: '4', shoot_day: '' },
    { ...series.form.packages[0], num: 2, basic_price: '1000', shoot_hour: '', shoot_day: '2' },
  ] as typeof series.form.packages
  const form = { ...series.form, packages, flash: '1', bookable: '9000', work_hours: '08:00,18:00' }
  const free = { workdays: [0, 1, 2, 3, 4, 5, 6], can_not_reserve_days: [], price_float_days: {} }
  entries.put({ ...series, isOnSale: true, form: { ...form, ...free } })
  /** For accounts without a password. */
  const enter = (username: string) => {
    const visitor = new Visitor(address)
    server.store.tables.sessions.put({ tokenHash: hashOfToken(username), username, lastSeen: server.clock.now() })
    visitor.cookie = `username=${username}; Token=${username}`
    return visitor
  }
  /** Far ahead, where the demo data has no shoots. */
  const time = (days: number, clock: string) => `${dayText(server.clock.now() + (days + 60) * day)} ${clock}:00`
  const book = (who: Visitor, begin_datetime: string, sku_id = '1', more = {}) =>
    who.post('/orders/generate_order/', { spu_id: series.id, sku_id, begin_datetime, activity_type: '1', ...more })
  const order = (id: unknown) => {
    const found = server.store.tables.orders.get(String(id))
    if (!found) throw new Error(`No order ${id}`)
    return found
  }
  const pay = async (who: Visitor, order_id: unknown, result = '9000') => {
    const { data } = await who.post('/pay/payment/', { order_id, pay_mode: 'p001' })
    return who.post('/outside/alipay/pay/', { order_string: data, result })
  }
  return { server, signIn, enter, time, book, order, pay, seriesId: series.id }
}

/** 1月3日 */
const dateText = (time: string) => time.replace(/^\d+-0?(\d+)-0?(\d+).*/, '$1月$2日')

it('gives an hour to one customer alone, whose own unpaid order never blocks a new choice', async () => {
  const { enter, time, book, order } = await start()
  const people = Array.from({ length: 50 }, (_, index) => enter(String(100500001 + index)))
  // Half of them want two days, the others some hours of the second.
  const replies = await Promise.all(
    people.map((who, index) => book(who, time(index % 2, index % 4 > 1 ? '09:00' : '11:30'), index % 2 ? '1' : '2')),
  )
  expect(replies.map(({ ret }) => ret).sort()).toEqual([...Array(49).fill(Answer.outdated), Answer.done])
  const winner = people[replies.findIndex(({ ret }) => ret === '90')] as Visitor
  const begin = time(0, '10:30')
  const first = await book(winner, begin)
  expect((await book(winner, begin)).order_id).toBe(first.order_id)
  const second = await book(winner, time(0, '11:00'))
  expect([order(first.order_id).status, order(second.order_id).status]).toEqual(['20', '1'])
})

it('keeps the newer of two bookings, though the older one waits longer for the payment service', async () => {
  const { server, signIn, time, book, order, seriesId } = await start()
  const customer = await signIn(fish)
  await book(customer, time(0, '09:00'))
  const ask = async (sentAt: string, begin_datetime: string) => {
    const headers = { 'content-type': 'application/json', 'sent-at': sentAt }
    const body = JSON.stringify({ spu_id: seriesId, sku_id: '1', begin_datetime, activity_type: '1' })
    return (await customer.fetch('/orders/generate_order/', { method: 'POST', headers, body })).json() as Promise<Reply>
  }
  let newer: Reply | undefined
  vi.spyOn(server.trades, 'learn').mockImplementationOnce(async () => {
    newer = await ask('2', time(0, '11:00'))
    return 'unpaid'
  })
  expect((await ask('1', time(0, '10:00'))).ret).toBe(Answer.outdated)
  expect(order(newer?.order_id).status).toBe(OrderStatus.toPay)
})

it('closes a day that is full or over, to all but the customer whose unpaid order fills it, and names a free hour or day', async () => {
  const { server, signIn, time, book, seriesId } = await start()
  const [customer, other] = [await signIn(fish), await signIn(sugar)]
  const show = async (who: Visitor) => (await who.get('/works/series/', { spu_id: seriesId })).data
  const closedTo = async (who: Visitor) => (await show(who)).can_not_reserve_days
  const full = time(0, '09:00').slice(0, 10)
  await book(customer, time(0, '09:00'), '2')
  // It takes two days. On the second, too, only the closing hour is left.
  expect(await closedTo(other)).toEqual(expect.arrayContaining([full, time(1, '09:00').slice(0, 10)]))
  for (const days of [0, 1])
    expect((await book(other, time(days, '10:00'))).errmsg).toBe(`该时间段已被预订，最近可订${dateText(time(2, ''))}`)
  await book(customer, time(2, '09:00'), '1')
  expect((await book(other, time(2, '10:00'))).errmsg).toBe('该时间段已被预订，当天可改选13:00')
  expect(await closedTo(customer)).not.toContain(full)
  // There is room left for some hours, not for two days.
  const crowded = time(2, '09:00').slice(0, 10)
  expect(await closedTo(other)).not.toContain(crowded)
  expect((await show(other)).full_days).toEqual({ 1: [], 2: expect.arrayContaining([crowded]) })
  expect((await show(customer)).full_days[2]).not.toContain(crowded)
  expect((await book(other, time(2, '09:00'), '2')).errmsg).toBe(`该时间段已被预订，最近可订${dateText(time(3, ''))}`)

  const { clock } = server
  clock.advance(midnightBefore(clock.now()) + day + 18.1 * hour - clock.now())
  expect(await closedTo(other)).toContain(dayText(clock.now()))
  const series = server.store.tables.entries.get(seriesId) as Series
  const endless = { ...series, form: { ...series.form, schedule_range: '' } }
  expect(firstBookableDay(server, endless)).toBe(dayText(clock.now() + day))
})

it('books a long package only where each of its days is open', async () => {
  const { server, signIn, time, book, seriesId } = await start()
  const customer = await signIn(fish)
  const { entries } = server.store.tables
  const series = entries.get(seriesId) as Series
  const closed = (form: Partial<Series['form']>) => entries.put({ ...series, form: { ...series.form, ...form } })
  const dayOf = (days: number) => time(days, '09:00').slice(0, 10)
  const tryIt = async (item: string) => (await book(customer, time(0, '09:00'), item)).errmsg
  const refusal = `拍摄期间有摄影师不接受预订的日期，最近可订${dateText(time(2, ''))}`
  closed({ can_not_reserve_days: [dayOf(1)] })
  expect(await tryIt('2')).toBe(refusal)
  closed({ workdays: [0, 1, 2, 3, 4, 5, 6].filter((weekday) => weekday !== weekdayOf(timeOf(dayOf(1)) ?? 0)) })
  expect(await tryIt('2')).toBe(refusal)
  closed({ schedule_range: `${dayOf(0)},${dayOf(0)}` })
  expect([await tryIt('2'), await tryIt('1')]).toEqual(['拍摄期间有摄影师不接受预订的日期，请选择其他日期', undefined])
})

it('closes only the days of a long shoot, not those before it', async () => {
  const { server, signIn, time, book, seriesId } = await start()
  const series = server.store.tables.entries.get(seriesId) as Series
  const packages = series.form.packages.filter(({ shoot_day }) => shoot_day)
  server.store.tables.entries.put({ ...series, form: { ...series.form, packages } })
  await book(await signIn(fish), time(2, '09:00'), '2')
  const { data } = await (await signIn(sugar)).get('/works/series/', { spu_id: seriesId })
  const isClosed = (days: number) => data.can_not_reserve_days.includes(time(days, '09:00').slice(0, 10))
  expect([1, 2, 3, 4].map(isClosed)).toEqual([false, true, true, false])
})

it('lets a customer hold ten unpaid shoots at a photographer, and no more', async () => {
  const { signIn, time, book, order } = await start()
  const customer = await signIn(sugar)
  const first = await book(customer, time(0, '09:00'))
  for (let days = 1; days < 10; days++) expect((await book(customer, time(days, '09:00'))).ret).toBe(Answer.done)
  expect((await book(customer, time(10, '09:00'))).errmsg).toBe('请先支付已有订单')
  expect((await book(customer, time(0, '09:00'))).order_id).toBe(first.order_id)
  expect((await book(customer, time(0, '10:00'))).ret).toBe('90')
  expect(order(first.order_id).status).toBe('20')
})

it('hides orders from the photographer that the customer has replaced unpaid, and deletes them after a week', async () => {
  const { server, signIn, time, book, order } = await start()
  const [customer, photographer] = [await signIn(sugar), await signIn(deer)]
  const first = String((await book(customer, time(0, '09:00'))).order_id)
  await book(customer, time(0, '09:30'))
  const { data } = await photographer.get('/orders/camerist_order_show/', { status: '1,20' })
  const shown = data.orders_info_list.map(({ order_id }: { order_id: string }) => order_id)
  expect([order(first).status, shown.includes(first)]).toEqual([OrderStatus.calledOff, false])
  expect((await photographer.get('/orders/order_search/', { order_id_key_words: first })).data).toEqual([])
  server.clock.advance(8 * day)
  await server.runMinuteJobs()
  expect([server.store.tables.orders.has(first), server.store.tables.bookings.has(first)]).toEqual([false, false])
})

it.each([
  ['lapse', 3, 0],
  ['replace each other, day after day', 5, 22],
])('lets no customer block a calendar for a week by unpaid orders that %s', async (_, rounds, hours) => {
  const { server, enter, time, book, pay, order } = await start()
  const rival = enter('100500001')
  const pass = async (length: number) => {
    server.clock.advance(length)
    await server.runMinuteJobs()
  }
  const times = [time(20, '09:00'), time(20, '10:00')]
  const choose = (round: number) => book(rival, times[round % 2] ?? '')
  for (let round = 0; round < rounds; round++) {
    expect((await choose(round)).ret).toBe(Answer.done)
    await pass(hours ? hours * hour : day)
  }
  const { errmsg } = await choose(rounds)
  expect(errmsg).toMatch(/^您多次预订该摄影师后未支付，\d+月\d+日\d\d:\d\d后可再次预订$/)
  expect((await book(enter('100500002'), time(8, '11:00'))).ret).toBe(Answer.done)
  await pass(7 * day)
  const { order_id } = await choose(rounds)
  await pay(rival, order_id)
  expect(order(order_id).status).toBe('5')
})

it('books by the link that the customer came by, though the same hour was booked without it before', async () => {
  const { server, signIn, time, book, order } = await start()
  const { accounts } = server.store.tables
  const customer = await signIn(sugar)
  const banned = '100000302'
  accounts.put({ ...(accounts.get(banned) as Account), isBanned: true })
  const links = [
    [{}, { activity: '1' }],
    // The customer's own link.
    [{ activity_type: '3', share_user: sugar }, { activity: '1' }],
    [{ activity_type: '2' }, { activity: '2' }],
    [{ activity_type: '1' }, { activity: '2' }],
    [
      { activity_type: '3', share_user: fish },
      { activity: '3', sharer: fish },
    ],
    [
      { activity_type: '3', share_user: banned },
      { activity: '3', sharer: banned },
    ],
    // A first order no longer: the customer gets cashback in place of the discount.
    [
      { activity_type: '4', share_user: fish },
      { activity: '3', sharer: fish },
    ],
  ]
  for (const [claim, kept] of links) {
    const { order_id } = await book(customer, time(0, '09:00'), '1', claim)
    expect(order(order_id)).toMatchObject({ status: '1', ...kept })
  }
})

it('remembers who shared the series, also on a first order', async () => {
  const { signIn, time, book, order } = await start()
  const newcomer = await signIn('100000306')
  const first = { activity_type: '4' }
  const { order_id } = await book(newcomer, time(1, '09:00'), '1', first)
  // The same hour once more, by the friend's link.
  expect((await book(newcomer, time(1, '09:00'), '1', { ...first, share_user: fish })).order_id).toBe(order_id)
  expect(order(order_id)).toMatchObject({ activity: '4', sharer: fish, total: 35955 })
})

it.each([
  ['a friend’s link', { activity_type: '3', share_user: fish }, { activity: '3', sharer: fish }],
  ['a link for direct sale', { activity_type: '2' }, { activity: '2' }],
])('keeps %s when the customer changes the hour', async (_, link, kept) => {
  const { signIn, time, book, order } = await start()
  const customer = await signIn(sugar)
  const first = await book(customer, time(1, '09:00'), '1', link)
  const { order_id } = await book(customer, time(1, '10:00'))
  expect([order(first.order_id).status, order(order_id)]).toMatchObject(['20', kept])
  // Another shoot, by no link.
  expect(order((await book(customer, time(2, '09:00'))).order_id).activity).toBe('1')
})

it('frees the hours and the discount of a cancelled shoot before the photographer has answered', async () => {
  const { signIn, time, book, order, pay } = await start()
  const newcomer = await signIn('100000306')
  const claim = { activity_type: '4' }
  const { order_id } = await book(newcomer, time(1, '09:00'), '1', claim)
  await pay(newcomer, order_id)
  const cancel = await newcomer.post('/orders/refunding_order/', { order_id, refund_choose: '0' })
  expect([cancel.ret, order(order_id).status]).toEqual(['90', OrderStatus.refundAsked])
  const again = await book(newcomer, time(1, '09:00'), '1', claim)
  expect(order(again.order_id)).toMatchObject({ activity: '4', total: 35955 })
})

it('tells the customer when a booking takes the discount from an earlier one, and when a payment is confirmed late', async () => {
  const { server, signIn, time, book, order, pay } = await start()
  const newcomer = await signIn('100000306')
  /** Whether the customer's phone rings for the order's card. */
  const isNews = (id: unknown, status: string) =>
    server.store.tables.messages.all().some(({ frame }) => {
      const card = frame.data as { order_id?: string; status?: string }
      return card?.order_id === id && card?.status === status && frame.isRead !== 1
    })
  const first = await book(newcomer, time(1, '09:00'), '1', { activity_type: '4' })
  const byLink = await book(newcomer, time(3, '09:00'), '1', { activity_type: '2' })
  expect([order(first.order_id).status, order(byLink.order_id).status]).toEqual(['1', '1'])
  const second = await book(newcomer, time(2, '09:00'), '1', { activity_type: '4' })
  expect([order(first.order_id).status, isNews(first.order_id, '20')]).toEqual(['20', true])

  const confirm = ({ order_id }: Reply) => {
    server.trades.receive(`${order_id}-1`)
    return [order(order_id).status, isNews(order_id, '5')]
  }
  await pay(newcomer, second.order_id, '8000')
  expect((await newcomer.get('/orders/order_inform/', { order_id: String(second.order_id) })).data.is_confirming).toBe(
    '1',
  )
  expect(confirm(second)).toEqual(['5', true])
  // The phone never asks.
  await pay(newcomer, byLink.order_id, '8000')
  await server.runMinuteJobs()
  expect(confirm(byLink)).toEqual(['5', true])
})

it('computes the price itself: special days, first orders, and no discount claimed twice', async () => {
  const { server, signIn, time, book, order, pay, seriesId } = await start()
  const newcomer = await signIn('100000306')
  const first = await book(newcomer, time(1, '09:00'), '1', { activity_type: '4', total_price: '1' })
  expect(order(first.order_id)).toMatchObject({ activity: '4', total: 35955 })
  const cards = server.store.tables.messages.all().map(({ frame }) => frame.data)
  expect(cards).toContainEqual(expect.objectContaining({ order_id: first.order_id, basic_price: '359.55' }))
  const seen = (shown_price: string) => book(newcomer, time(1, '09:00'), '1', { activity_type: '4', shown_price })
  expect((await seen('399.50')).errmsg).toBe('价格已变更，请重新确认')
  expect((await seen('359.55')).order_id).toBe(first.order_id)
  // A booking from the wish list sends back what the list contained, and costs what it showed.
  await newcomer.post('/usr/my_wish/', { spu_id: seriesId, sku_id: 1, begin_datetime: time(1, '09:00') })
  const [wish] = (await newcomer.get('/usr/my_wish/')).data
  const { order_id } = await newcomer.post('/orders/generate_order/', wish.my_wish_message)
  expect([wish.min_price, order_id]).toEqual(['359.55', first.order_id])
  // A customer who compares days keeps the discount, and has one order at the end.
  let last = first
  for (const days of [2, 3, 4, 5]) {
    const next = await book(newcomer, time(days, '09:00'), '1', { activity_type: '4' })
    expect([order(last.order_id).status, order(next.order_id).total]).toEqual(['20', 35955])
    last = next
  }
  await pay(newcomer, last.order_id)
  const second = await book(newcomer, time(1, '09:00'), '1', { activity_type: '4' })
  expect(order(second.order_id)).toMatchObject({ activity: '1', total: 39950 })
  const series = server.store.tables.entries.get(seriesId)
  if (series?.kind !== 'series') throw new Error('No series')
  const price_float_days = { [time(3, '09:00').slice(0, 10)]: '115' }
  server.store.tables.entries.put({ ...series, form: { ...series.form, price_float_days } })
  expect(order((await book(newcomer, time(3, '09:00'))).order_id).total).toBe(45943)
})

it('tells only the customer which unpaid order holds the discount, and only while another one could get it', async () => {
  const { server, signIn, time, book, pay, seriesId } = await start()
  const { entries, accounts } = server.store.tables
  const other = '100000202'
  entries.put({ ...(entries.get(seriesId) as Series), id: 's999', author: other })
  const newcomer = await signIn('100000306')
  await book(newcomer, time(1, '09:00'), '1', { activity_type: '4', spu_id: 's999' })
  const second = await book(newcomer, time(2, '09:00'))
  const holderOf = async ({ order_id }: Reply, who = newcomer) =>
    (await who.get('/orders/notice_to_order_inform', { order_id: String(order_id) })).data.discount_holder
  expect(await holderOf(second)).toBe(accounts.get(other)?.nickname)
  expect(await holderOf(second, await signIn(deer))).toBeUndefined()
  await pay(newcomer, second.order_id)
  expect(await holderOf(await book(newcomer, time(3, '09:00')))).toBeUndefined()
})

it('leaves orders as they were booked, unpaid ones too, when the price changes or the series is deleted', async () => {
  const { signIn, time, book, order, pay, seriesId: spu_id } = await start()
  const [customer, photographer] = [await signIn(sugar), await signIn(deer)]
  const paid = await book(customer, time(1, '09:00'))
  await pay(customer, paid.order_id)
  const unpaid = await book(customer, time(2, '09:00'))
  const given = await book(customer, time(3, '09:00'))
  const { data: series } = await photographer.get('/works/series/', { spu_id })
  const [cover] = series.cover_imgs
  const send = async (method: 'POST' | 'PUT' | 'DELETE', path: string, body: object) =>
    expect((await photographer.send(method, path, { spu_id, ...body })).ret).toBe('90')
  await send('DELETE', '/works/edit_series_img/', { key_name: 'cover', img_url_list: [cover.img_url] })
  await send('PUT', '/works/up_series/', { ...series, packages: [{ ...series.packages[0], basic_price: '500' }] })

  // The same hour at another price is another order.
  const again = await book(customer, time(3, '09:00'))
  expect([order(given.order_id).status, order(again.order_id).total]).toEqual(['20', 50_000])
  await send('POST', '/usr/series_show/', { is_online: '1' })
  expect((await book(customer, time(4, '09:00'))).ret).toBe(Answer.seriesOffSale)
  await send('DELETE', '/works/up_series/', {})
  expect((await book(customer, time(4, '09:00'))).ret).toBe(Answer.seriesDeleted)

  expect((await pay(customer, unpaid.order_id)).resultStatus).toBe('9000')
  for (const { order_id } of [paid, unpaid]) {
    const { data } = await customer.get('/orders/order_inform/', { order_id: String(order_id) })
    expect(data).toMatchObject({ status: '5', total_price: '399.50', title: series.title })
    expect(data.imgs).toContainEqual(cover)
  }
  expect((await customer.fetch(`/${cover.img_url}`)).status).toBe(200)
})

it('books a payment once, however often it is reported, and refunds one that comes too late', async () => {
  const { server, signIn, time, book, order, pay } = await start()
  const { ledger, trades } = server
  const customer = await signIn(sugar)
  const { order_id } = await book(customer, time(1, '09:00'))
  const check = () => customer.post('/orders/pay_order/', { order_id })
  expect((await pay(customer, order_id, '6001')).resultStatus).toBe('6001')
  expect((await check()).ret).toBe(Answer.notConfirmed)
  // The notification of the provider gets lost, so the server asks.
  const notify = trades.take.bind(trades)
  trades.take = () => false
  expect((await pay(customer, order_id)).resultStatus).toBe('9000')
  trades.take = notify
  expect(order(order_id).status).toBe('1')
  expect((await check()).ret).toBe('90')
  expect((await check()).ret).toBe('90')
  expect(order(order_id)).toMatchObject({ status: '5', paidBy: 'p001' })
  expect(ledger.holds(`order ${order_id}`)).toBe(39950)
  const forged = { out_trade_no: `${order_id}-1`, total_amount: '399.50', trade_status: 'TRADE_SUCCESS', sign: '' }
  expect(trades.take(forged)).toBe(false)

  // The payment page of an order that was replaced is still open.
  const old = await book(customer, time(2, '09:00'))
  const { data } = await customer.post('/pay/payment/', { order_id: old.order_id, pay_mode: 'p002' })
  await book(customer, time(2, '10:00'))
  expect(await customer.post('/outside/wechat/pay/', { ...data, result: '0' })).toEqual({ errCode: 0 })
  expect(order(old.order_id).status).toBe('20')
  expect(ledger.holds(`order ${old.order_id}`)).toBe(0)
})

it('refunds an order that was turned down, though the provider does not answer for a while, and hides the phone number', async () => {
  const { server, signIn, time, book, order, pay } = await start()
  const { store, ledger, trades, clock } = server
  const customer = await signIn(sugar)
  const { order_id } = await book(customer, time(1, '09:00'))
  const booking = store.tables.bookings.get(String(order_id))
  if (!booking) throw new Error('No booking')
  store.tables.bookings.put({ ...booking, form: { ...booking.form, flash: '0' } })
  await pay(customer, order_id)
  expect(order(order_id).status).toBe('3')
  const photographer = await signIn(deer)
  const number = async () =>
    (await photographer.get('/orders/notice_to_order_inform', { order_id: String(order_id) })).data.phone
  expect(await number()).toBe('12000000304')
  trades.interfere = () => {
    throw new Error('silent')
  }
  moveOrder(server, String(order_id), '4', 'photographer')
  await server.runMinuteJobs()
  expect([order(order_id).status, await number()]).toEqual(['4', undefined])
  trades.interfere = undefined
  await server.runMinuteJobs()
  clock.advance(5000)
  await server.runMinuteJobs()
  expect([order(order_id).status, await number()]).toEqual(['32', undefined])
  expect(ledger.holds(`order ${order_id}`)).toBe(0)
  const { data } = await customer.get('/orders/order_inform/', { order_id: String(order_id) })
  expect(data.refund_price).toBe(data.total_price)
  expect(Object.keys(store.tables.providerTrades.get(`${order_id}-1`)?.repaid ?? {})).toHaveLength(1)
})

it('takes several passed deadlines of an order at once, and loses no money', async () => {
  const { server, signIn, time, book, order, pay } = await start()
  const { clock, ledger } = server
  const customer = await signIn(sugar)
  const unpaid = await book(customer, time(1, '09:00'))
  const paid = await book(customer, time(2, '09:00'))
  await pay(customer, paid.order_id)
  clock.advance(63 * day)
  await server.runMinuteJobs()
  expect([order(unpaid.order_id).status, order(paid.order_id).status]).toEqual(['20', '6'])
  moveOrder(server, String(paid.order_id), '12', 'photographer')
  const before = ledger.holds(`balance ${deer}`)
  clock.advance(8 * day)
  await server.runMinuteJobs()
  expect(order(paid.order_id).status).toBe('13')
  expect(ledger.holds(`balance ${deer}`) - before).toBe(39950 - 5194)
  // The ledger is balanced.
  const { transfers } = server.store.tables
  const purses = new Set(transfers.all().flatMap(({ from, to }) => [from, to]))
  expect([...purses].reduce((sum, purse) => sum + ledger.holds(purse), 0)).toBe(0)
  expect([...purses].filter((purse) => purse.startsWith('order') && ledger.holds(purse) < 0)).toEqual([])
  expect(timeText(order(paid.order_id).beginsAt).slice(11)).toBe('09:00:00')
})

it('takes every deadline that has passed in a week', async () => {
  const { server } = await startTestServer()
  const { relations, clock } = server
  const before = relations.ordersAsCustomer(fish)
  clock.advance(8 * day)
  await server.runMinuteJobs()
  const { toShoot, toDeliver, toRate, calledOff, paidBack } = OrderStatus
  const passed: SomeStatuses<OrderStatus> = {
    toPay: calledOff,
    toConfirm: calledOff,
    toReceive: toRate,
    deliveredElsewhere: toRate,
    refundAsked: paidBack,
    refundRefused: paidBack,
    appealed: paidBack,
  }
  const after = before.map(({ status, endsAt }) =>
    status === toShoot && endsAt < clock.now() ? toDeliver : (rowOf(OrderStatus, passed, status) ?? status),
  )
  expect(relations.ordersAsCustomer(fish).map(({ status }) => status)).toEqual(after)
  expect(new Set(before.map(({ status }) => status)).size).toBeGreaterThan(15)
})

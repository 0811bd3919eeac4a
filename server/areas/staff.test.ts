import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { day, dayText, hour, midnightBefore, minute } from '../clock.ts'
import { moveOrder } from '../orders/orderMoves.ts'
import type { Entry } from '../tables/entries.ts'
import type { Order, RefundWish } from '../tables/orders.ts'
import { startTestServer } from '../testing.ts'

const staff = '100000120'
const customer = '100000303'
const photographer = '100000201'

const calls = [
  ['GET', '/usr/official_register_camerist/', {}],
  ['POST', '/usr/official_register_camerist/', { camerist_id: '100000308', agree: '1' }],
  ['GET', '/usr/official_allow_bill/', {}],
  ['POST', '/usr/official_allow_bill/', { camerist_id: '100000206', agree: '1' }],
  ['GET', '/main/add_official_staff/', { username: customer }],
  ['POST', '/main/add_official_staff/', { username: customer, agree: '1' }],
  ['GET', '/web/server_jpush_works/', { day: '2026-05-08' }],
  ['POST', '/web/server_jpush_works/', { nid: 'w2001', comment: '今天的西湖' }],
  ['GET', '/web/server_count/', { day: '2026-05-08' }],
  ['GET', '/main/feedback/', {}],
  ['DELETE', '/main/feedback/', { feedback_id: 'f1' }],
  ['DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: '100000302' }],
] as const

it('lets staff alone use the requests for staff, and refuses them to former staff at once', async () => {
  const { server, visitor } = await startTestServer()
  const { accounts } = server.store.tables
  const refuseAll = async () => {
    for (const [method, path, params] of calls) {
      const { ret } = await (method === 'GET' ? visitor.get(path, params) : visitor.send(method, path, params))
      expect([path, ret]).toEqual([path, Answer.notAllowed])
    }
  }
  await refuseAll()
  for (const username of [customer, photographer]) {
    await visitor.login(username)
    await refuseAll()
  }
  await visitor.login(staff)
  expect((await visitor.get('/usr/official_allow_bill/')).ret).toBe('90')
  const account = accounts.get(staff)
  if (account) accounts.put({ ...account, isStaff: false })
  await refuseAll()
})

it('pays a withdrawal or gives the money back to its purse, and decides on the one that was shown', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(staff)
  const waiting = (await visitor.get('/usr/official_allow_bill/')).data as { username: string; pickup_num: string }[]
  expect(waiting.map(({ username }) => username)).toEqual(['100000206', '100000303'])
  const before = server.ledger.holds(`reward ${customer}`)
  const decide = (pickup_num: string | undefined, agree: string) =>
    visitor.post('/usr/official_allow_bill/', { camerist_id: customer, pickup_num, agree })
  expect((await decide('1', '1')).ret).toBe(Answer.outdated)
  expect((await decide(waiting[1]?.pickup_num, '0')).ret).toBe('90')
  expect((await decide(waiting[1]?.pickup_num, '1')).ret).toBe(Answer.outdated)
  expect(server.ledger.holds(`reward ${customer}`)).toBeGreaterThan(before)
})

it('asks the staff to pay out what a banned user has earned, but not again what they have refused', async () => {
  const { server, visitor } = await startTestServer()
  const { withdrawals, ledger } = server
  const [balance, reward] = [ledger.holds(`balance ${photographer}`), ledger.holds(`reward ${photographer}`)]
  withdrawals.unbind(photographer, 'reward')
  withdrawals.bind({ username: photographer, purse: 'balance', account: '1' })
  await visitor.login(staff)
  await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: photographer })
  const asked = async () => {
    await server.runMinuteJobs()
    const { purse, amount } = withdrawals.waitingOf(photographer) ?? {}
    return [purse, amount]
  }
  const decide = (agree: string) => visitor.post('/usr/official_allow_bill/', { camerist_id: photographer, agree })
  expect(await asked()).toEqual(['balance', balance])
  const nicknames = (await visitor.get('/usr/official_allow_bill/')).data.map(
    ({ nickname }: { nickname: string }) => nickname,
  )
  expect(nicknames).toEqual(['顾长风', '陆星河', '已停用，拒绝后不再申请：林见鹿'])
  await decide('0')
  expect(await asked()).toEqual(['reward', reward])
  await decide('1')
  expect(await asked()).toEqual([undefined, undefined])
  // A customer accepts photos after the ban.
  ledger.move('income', 'outside', `balance ${photographer}`, 300)
  expect(await asked()).toEqual(['balance', 300])
})

it('removes a banned user from lists, comments and friends, and a picture from all entries', async () => {
  const { server, visitor } = await startTestServer()
  const { relations, store, ties } = server
  const [banned, friend] = ['100000203', '100000201']
  expect(ties.friendsOf(friend).map(({ username }) => username)).toContain(banned)
  await visitor.login(staff)
  const remove = (params: object) => visitor.send('DELETE', '/works/violation_delete/', params)
  const face = `/${store.tables.accounts.get(banned)?.photo}`
  expect((await visitor.fetch(face)).status).toBe(200)
  expect((await remove({ vio_type: 'user', user_id: staff })).ret).toBe(Answer.notAllowed)
  expect((await remove({ vio_type: 'user', user_id: banned })).ret).toBe('90')
  expect((await visitor.fetch(face)).status).toBe(404)
  expect((await remove({ vio_type: 'user', user_id: banned })).ret).toBe('90')
  expect([relations.followersOf(banned), relations.followsOf(banned), relations.commentsBy(banned)]).toEqual([
    [],
    [],
    [],
  ])
  expect(ties.friendsOf(friend).map(({ username }) => username)).not.toContain(banned)
  expect((await visitor.get('/usr/center/', { username: banned })).ret).toBe(Answer.noSuchUser)
  const work = store.tables.entries.get('w2001')
  if (work?.kind === 'work') store.tables.entries.put({ ...work, mentions: [banned, friend] })
  const shown = await visitor.get('/works/independent_display/', { nid: 'w2001', nid_type: '1' })
  expect(Object.keys(shown.data.at_friend)).toEqual([friend])

  // The application of a banned user needs no decision any more.
  expect((await remove({ vio_type: 'user', user_id: '100000308' })).ret).toBe('90')
  expect((await visitor.get('/usr/official_register_camerist/')).data).toEqual([])

  const article = store.tables.entries.all().find((entry) => entry.kind === 'article' && entry.pictures.length > 1)
  const url = article && 'pictures' in article ? article.pictures[0]?.url : undefined
  expect((await remove({ vio_type: 'image', img_url: url })).ret).toBe('90')
  expect(JSON.stringify(store.tables.entries.get(article?.id ?? ''))).not.toContain(url)
})

it('takes a series off sale with its last picture, until it has others', async () => {
  const { server, visitor, signIn } = await startTestServer()
  const { relations, store } = server
  const series = relations.entriesOf(photographer).find((entry) => entry.kind === 'series' && entry.isOnSale)
  if (series?.kind !== 'series') throw new Error('No series')
  const now = () => store.tables.entries.get(series.id)
  await visitor.login(staff)
  const [last, ...others] = Object.values(series.sections).flat()
  const remove = (url?: string) =>
    visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'image', img_url: url })
  for (const { url } of others) if (url !== last?.url) await remove(url)
  expect(now()).toMatchObject({ isOnSale: true })
  await remove(last?.url)
  expect(now()).toMatchObject({ isOnSale: false })
  const author = await signIn(photographer)
  expect((await author.post('/usr/series_show/', { spu_id: series.id, is_online: '0' })).ret).toBe(Answer.unfitPicture)
})

it('does not count banned users', async () => {
  const { visitor } = await startTestServer()
  await visitor.login(staff)
  const count = async () => {
    const { data } = await visitor.get('/web/server_count/', { day: dayText(Date.now()) })
    return [Number(data.all_user_cnt), Number(data.all_camerist_cnt)]
  }
  const [users = 0, photographers = 0] = await count()
  await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: photographer })
  expect(await count()).toEqual([users - 1, photographers - 1])
})

it('refunds the orders of a banned photographer, unless the photos are delivered', async () => {
  const { server, visitor } = await startTestServer()
  const { relations, ledger, store } = server
  const photographer = '100000201'
  const before = relations.ordersAsPhotographer(photographer)
  const earned = ledger.holds(`balance ${photographer}`)
  const told = store.tables.letters.size
  await visitor.login(staff)
  const banned = await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: photographer })
  expect(banned.ret).toBe('90')
  const calledOff = before.filter(({ status }) => ['3', '5', '6', '8', '10', '12', '31', '33', '34'].includes(status))
  expect(new Set(calledOff.map(({ status }) => status)).size).toBe(9)
  for (const { id, status, total } of calledOff) {
    expect([status, store.tables.orders.get(id)]).toEqual([
      status,
      expect.objectContaining({ status: '32', refund: expect.objectContaining({ amount: total }) }),
    ])
    expect([status, ledger.holds(`order ${id}`)]).toEqual([status, 0])
  }
  expect(store.tables.letters.size).toBeGreaterThan(told)
  expect(ledger.holds(`balance ${photographer}`)).toBe(earned)
  // Delivered orders stay as they are, and unpaid ones are cancelled.
  for (const { id, status } of before.filter((order) => !calledOff.includes(order))) {
    expect(store.tables.orders.get(id)?.status).toBe(status === '1' ? '20' : status)
  }
})

it('ends orders that wait for a banned customer, and refunds by the cancellation rules', async () => {
  const { server, visitor } = await startTestServer()
  const { relations, ledger, store, clock } = server
  const orders = relations
    .ordersAsCustomer('100000301')
    .map((order) => ({ ...order, left: order.beginsAt - clock.now() }))
  await visitor.login(staff)
  await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: '100000301' })
  const now = (id: string) => store.tables.orders.get(id)
  const { toRate, calledOff, paidBack } = OrderStatus
  const ends: SomeStatuses<OrderStatus> = {
    toPay: calledOff,
    toConfirm: calledOff,
    toShoot: paidBack,
    toChoose: toRate,
    refundAsked: paidBack,
    refundRefused: paidBack,
    appealed: paidBack,
  }
  const endOf = (status: OrderStatus) => rowOf(OrderStatus, ends, status)
  for (const { id, status } of orders) expect([status, now(id)?.status]).toEqual([status, endOf(status) ?? status])
  for (const { id, status } of orders.filter((order) => endOf(order.status))) {
    expect([status, ledger.holds(`order ${id}`)]).toEqual([status, 0])
  }
  const refused = orders.find(({ status }) => status === '33')
  expect(now(refused?.id ?? '')?.refund).toEqual({ ...refused?.refund, cause: 'appeal' })
  const inTenDays = orders.find(({ status, left }) => status === '5' && left > 9 * day && left < 12 * day)
  const { total = 0, refund } = now(inTenDays?.id ?? '') ?? {}
  expect(refund?.amount).toBe(total / 5)

  // Photos that arrive after the ban do not wait for the customer either.
  const late = orders.find(({ status }) => status === '6')
  const earned = ledger.holds(`balance ${photographer}`)
  moveOrder(server, late?.id ?? '', '8', 'photographer')
  await server.runMinuteJobs()
  expect(now(late?.id ?? '')?.status).toBe('13')
  expect(ledger.holds(`balance ${photographer}`)).toBeGreaterThan(earned)
})

it('counts a user once a day, for any number of requests', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(staff)
  for (let round = 0; round < 20; round++) await visitor.get('/main/recommend/')
  const today = dayText(server.clock.now())
  const { data } = await visitor.get('/web/server_count/', { day: today })
  expect(data).toMatchObject({ day_time: today, DAU: '1' })
  expect(Number(Object(data).pv)).toBeGreaterThanOrEqual(20)
  expect((await visitor.get('/web/server_count/', { day: '2020-01-01' })).data).toEqual({})
})

it('lists the works of a day', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(staff)
  const { publishedAt } = server.store.tables.entries.get('w2001') as Entry
  const { data } = await visitor.get('/web/server_jpush_works/', { day: dayText(publishedAt) })
  expect(data).toContainEqual(expect.objectContaining({ works_id: 'w2001' }))
})

it('counts by days that end at midnight in China', async () => {
  const { server, visitor } = await startTestServer()
  const { clock } = server
  clock.advance(midnightBefore(clock.now()) + 2 * day - minute - clock.now())
  const evening = dayText(clock.now())
  await visitor.login(staff)
  await visitor.get('/main/recommend/')
  clock.advance(2 * minute)
  await visitor.post('/usr/official_register_camerist/', { camerist_id: '100000308', agree: '1' })
  const figuresOf = async (wanted: string) => (await visitor.get('/web/server_count/', { day: wanted })).data
  expect(await figuresOf(evening)).toMatchObject({ new_register_cnt: '0', DAU: '1', pv: '1' })
  expect(await figuresOf(dayText(clock.now()))).toMatchObject({ new_register_cnt: '1', DAU: '1', pv: '2' })
})

it.each<[from: OrderStatus, asked: string, to: OrderStatus, share: number]>([
  ['33', 'during', '33', 1],
  ['33', 'before', '32', 1],
  ['34', 'during', '32', 0],
  ['34', 'before', '32', 1],
])(
  'moves an order in %s whose banned customer had asked for a refund %s the shoot to %s',
  async (status, asked, end, share) => {
    const banned = '100000301'
    const { server, visitor } = await startTestServer()
    const { orders } = server.store.tables
    const order = server.relations.ordersAsCustomer(banned).find((one) => one.status === '33') as Order
    const beginsAt = server.clock.now() - hour
    const askedAt = beginsAt + (asked === 'during' ? 1 : -1) * (hour / 2)
    const refund = { ...(order.refund as RefundWish), askedAt }
    orders.put({ ...order, status, beginsAt, endsAt: beginsAt + 3 * hour, refund })
    await visitor.login(staff)
    await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: banned })
    expect(orders.get(order.id)).toMatchObject({ status: end, refund: { amount: refund.amount * share } })
  },
)

it('gives customers a week from the ban of their photographer to confirm what they have received', async () => {
  const { server, visitor } = await startTestServer()
  const { orders } = server.store.tables
  const order = server.relations.ordersAsPhotographer(photographer).find(({ status }) => status === '11') as Order
  orders.put({ ...order, changedAt: server.clock.now() - 20 * day })
  await visitor.login(staff)
  await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: photographer })
  const statuses: (string | undefined)[] = []
  for (const days of [0, 6, 1]) {
    server.clock.advance(days * day)
    await server.runMinuteJobs()
    statuses.push(orders.get(order.id)?.status)
  }
  expect(statuses).toEqual(['11', '11', '32'])
})

/*
 * Tests the order lists, the search, hiding an order, the skipping of deadlines and the wish list.
 * Each test starts its own server and speaks to it as one or more logged-in visitors, so that the
 * same order can be seen from both sides and by a stranger. Some tests read or change the tables
 * directly, to reach a state that would take many requests. Within a test the steps build on each
 * other and must keep their order.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { timeText } from '../clock.ts'
import type { Series } from '../tables/series.ts'
import { startTestServer, Visitor } from '../testing.ts'

/**
 * The customer and the photographer whose shared orders the first two tests use.
 */
const fish = '100000301'
const deer = '100000201'

it('shows orders to their two sides alone, in the order of what comes next', async () => {
  const { server, address, visitor } = await startTestServer()
  await visitor.login(fish)
  const listOf = async (who: Visitor, side: string, status = '') =>
    (await who.get(`/orders/${side}_order_show/`, { status })).data.orders_info_list as Record<string, string>[]
  const own = await listOf(visitor, 'consumer')
  const open = own.filter(({ status = '' }) => !['4', '13', '14', '15', '16', '20', '32'].includes(status))
  // The open orders must fill the front of the list: a closed one among them would shift the slice
  // and fail the comparison.
  expect(own.slice(0, open.length)).toEqual(open)
  const times = open.map((order) => order.begin_datetime)
  // The times start with the year and are padded, so sorting them as texts sorts them by time.
  expect(times).toEqual(times.toSorted())
  const steps = await listOf(visitor, 'consumer', '5,11')
  expect(new Set(steps.map(({ status }) => status))).toEqual(new Set(['5', '11']))

  const photographer = new Visitor(address)
  await photographer.login(deer)
  const theirs = await listOf(photographer, 'camerist', '5,11')
  // The photographer may have further orders with other customers, so the customer's ones only
  // need to be among them.
  expect(theirs.map(({ order_id }) => order_id)).toEqual(expect.arrayContaining(steps.map((order) => order.order_id)))
  // What the photographer has to answer comes first.
  expect((await listOf(photographer, 'camerist', '31,32,33,34'))[0]?.status).toBe('31')
  const today = timeText(server.clock.now()).slice(0, 10)
  const begins = async (days: object) =>
    (await photographer.get('/orders/camerist_order_show/', { status: '5,16', ...days })).data.orders_info_list.map(
      ({ begin_datetime }: Record<string, string>) => begin_datetime,
    )
  const [past, coming] = [await begins({ before: today }), await begins({ since: today })]
  expect([past.length > 0, coming.length > 0]).toEqual([true, true])
  // The two halves together must equal the list without bounds, which shows that no order is lost
  // or doubled where before and since meet.
  expect([...past, ...coming]).toEqual(await begins({}))
  // A time of today is longer than the bare date and so sorts after it as text: orders of today
  // belong to the coming half.
  expect(past.at(-1) < today && today < coming[0]).toBe(true)

  const order_id = steps[0]?.order_id ?? ''
  const read = async (who: Visitor) => (await who.get('/orders/notice_to_order_inform', { order_id })).data?.nickname
  const stranger = new Visitor(address)
  await stranger.login('100000304')
  // Each side reads the nickname of the other, and a stranger gets no data.
  expect([await read(visitor), await read(photographer), await read(stranger)]).toEqual(['林见鹿', '小鱼', undefined])

  const find = async (order_id_key_words: string) =>
    (await photographer.get('/orders/order_search/', { order_id_key_words })).data.map(
      (order: Record<string, string>) => order.order_id,
    )
  // The number is found bare and also as copied from a card, with its label and a trailing blank.
  for (const typed of [order_id, `订单编号：${order_id} `]) expect(await find(typed), typed).toEqual([order_id])
  const rival = new Visitor(address)
  await rival.login('100000202')
  // Another photographer gets an empty list even for a correct order number.
  expect((await rival.get('/orders/order_search/', { order_id_key_words: order_id })).data).toEqual([])
  for (const name of ['小鱼', ' 鱼']) expect(await find(name), name).toContain(order_id)
  // Default nicknames hold digits that occur in many order numbers.
  for (const nobody of [' ', '林见鹿', `用户${order_id.slice(0, 4)}`]) expect(await find(nobody), nobody).toEqual([])
})

it('lets a customer hide a cancelled order, and a tester let the next deadline pass at once', async () => {
  const { server, address, visitor } = await startTestServer()
  await visitor.login(fish)
  const [open] = server.relations.ordersAsCustomer(fish).filter(({ status }) => status === '5')
  const order_id = open?.id ?? ''
  const remove = async () => {
    const init = {
      method: 'DELETE',
      body: JSON.stringify({ order_id }),
      headers: { 'content-type': 'application/json' },
    }
    return (await visitor.fetch('/orders/generate_order/', init)).json()
  }
  // An order that is still running cannot be hidden.
  expect(await remove()).toMatchObject({ ret: Answer.notAllowed })
  const stranger = new Visitor(address)
  await stranger.login('100000304')
  // A stranger is told that the order is gone, not that the step is forbidden, so the answer does
  // not reveal that it exists.
  expect((await stranger.post('/outside/clock/', { order_id })).ret).toBe(Answer.gone)
  // The first call brings the order's deadline up to now; with that done, the second has nothing
  // to skip and is refused.
  expect(await visitor.post('/outside/clock/', { order_id })).toEqual({ ret: '90', data: '6' })
  expect((await visitor.post('/outside/clock/', { order_id })).ret).toBe(Answer.notAllowed)
  expect(server.store.tables.orders.get(order_id)?.endsAt).toBeLessThanOrEqual(server.clock.now())

  const order = server.store.tables.orders.get(order_id)
  if (!order) throw new Error('No order')
  // Sets the status directly, which spares the test the steps of a cancellation. It follows the
  // deadline checks, which need the order as it was.
  server.store.tables.orders.put({ ...order, status: '20' })
  // Hiding twice gives the same answer, so a retry after a lost answer does no harm.
  expect([await remove(), await remove()]).toEqual([{ ret: '90' }, { ret: '90' }])
  const count = async (who: Visitor, side: string) =>
    (await who.get(`/orders/${side}_order_show/`, { status: '20' })).data.orders_info_list.filter(
      (one: { order_id: string }) => one.order_id === order_id,
    ).length
  const photographer = new Visitor(address)
  await photographer.login(deer)
  // The order is hidden from the customer's list alone; the photographer still sees it.
  expect([await count(visitor, 'consumer'), await count(photographer, 'camerist')]).toEqual([0, 1])
})

it('keeps the latest wish for a series, at the price of its own package and day', async () => {
  const { server, visitor } = await startTestServer()
  const series = server.store.tables.entries.get('s1007') as Series
  // The first two packages get the prices 100 and 200, and 3 May a rate of 150 percent. The second
  // package thus costs 200 on 2 May and 200 × 1.5 = 300 on 3 May.
  const packages = series.form.packages.slice(0, 2).map((item, index) => ({ ...item, basic_price: `${index + 1}00` }))
  const form = { ...series.form, packages, price_float_days: { '2030-05-03': '150' } }
  server.store.tables.entries.put({ ...series, form })
  // Returns the error message, so undefined means that the wish was accepted.
  const wish = async (sku_id: number, day: string) =>
    (await visitor.post('/usr/my_wish/', { spu_id: 's1007', sku_id, begin_datetime: `${day} 10:00:00` })).errmsg
  const wishes = async () => (await visitor.get('/usr/my_wish/')).data
  const dearer = packages[1]?.num ?? 0
  await visitor.login('100000301')
  // Clears a wish for this series that the customer may already have, so that the first one below
  // is not taken for a repetition.
  await visitor.send('DELETE', '/usr/my_wish/', { spu_id: 's1007' })
  expect([await wish(99, '2030-05-02'), await wish(dearer, '2030-05-02')]).toEqual(['该套餐已不存在', undefined])
  expect(await wish(dearer, '2030-05-02')).toBe('您已添加过该心愿单')
  expect((await wishes())[0]).toMatchObject({ spu_id: 's1007', min_price: '200' })
  // The same package on another day is no repetition: it replaces the earlier wish and moves to
  // the front. The next entry being another series shows that the old wish is not kept beside it.
  expect(await wish(dearer, '2030-05-03')).toBeUndefined()
  const [latest, next] = await wishes()
  expect(latest).toMatchObject({ min_price: '300', my_wish_message: { begin_datetime: '2030-05-03 10:00:00' } })
  expect(next?.spu_id).not.toBe('s1007')

  // A new customer sees the wish at the price of a first order.
  await visitor.login('100000306')
  // The package and day are those that cost the first customer 200, so the 180 below comes from
  // the customer being new.
  await wish(dearer, '2030-05-02')
  expect(await wishes()).toMatchObject([{ min_price: '180' }])
})

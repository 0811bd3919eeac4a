import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { share } from '../../src/agreed/prices.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import { day, hour, minute } from '../clock.ts'
import { priceText } from '../money/moneyTexts.ts'
import type { Booking, Order } from '../tables/orders.ts'
import { startTestServer } from '../testing.ts'
import { meansRule } from './meansRule.ts'

const fish = '100000301'
const deer = '100000201'
const stranger = '100000304'

async function start() {
  const { server, signIn } = await startTestServer()
  const { orders } = server.store.tables
  const find = (status: string) => {
    const found = server.relations
      .ordersAsCustomer(fish)
      .find((one) => one.photographer === deer && one.status === status)
    if (!found) throw new Error(`No order in ${status}`)
    return found
  }
  const people = { customer: await signIn(fish), photographer: await signIn(deer), stranger: await signIn(stranger) }
  return { server, orders, find, people }
}

const steps: [path: string, body: object, side: 'customer' | 'photographer', from: string, to: string][] = [
  ['/orders/camerist_receive_order/', { status: '5' }, 'photographer', '3', '5'],
  ['/orders/other_send_photo/', {}, 'photographer', '6', '12'],
  ['/orders/confirm_refine_signal/', {}, 'customer', '11', '13'],
  ['/orders/other_confirm_refine/', {}, 'customer', '12', '13'],
  ['/orders/refunding_order/', { refund_choose: '1' }, 'customer', '5', '31'],
  ['/orders/refunded_order/', { status: '33' }, 'photographer', '31', '33'],
  ['/orders/appeal/', { appeal_text: '天气不好' }, 'customer', '33', '34'],
]

it.each(steps)('%s %o: by the %s alone, from status %s alone, and once', async (path, body, side, from, to) => {
  const { server, orders, find, people } = await start()
  const order = find(from)
  const send = async (who: keyof typeof people, id: string) =>
    (await people[who].post(path, { order_id: id, ...body })).ret
  const partner = side === 'customer' ? 'photographer' : 'customer'
  expect([await send('stranger', order.id), await send(partner, order.id)]).toEqual([Answer.gone, Answer.notAllowed])
  const elsewhere = ['1', '3', '5', '6', '8', '10', '11', '12', '16', '20', '31', '33', '34'].filter(
    (one) => one !== from,
  )
  for (const status of elsewhere) {
    const other = server.relations
      .ordersAsCustomer(fish)
      .find((one) => one.photographer === deer && one.status === status) as Order
    if (other.lastSteps[side] === to) continue
    expect([status, await send(side, other.id)]).toEqual([status, Answer.notAllowed])
  }
  const letters = server.store.tables.letters.size
  expect(await send(side, order.id)).toBe('90')
  const told = server.store.tables.letters.size - letters
  expect(await send(side, order.id)).toBe('90')
  expect(orders.get(order.id)?.status).toBe(to)
  expect(server.store.tables.letters.size - letters).toBe(told)
})

const gone = { img_url: 'files/2026/01/gone.jpg', vcr_url: 'files/2026/01/gone.webm' }
const form = (file: string) => ({ form: file })

const photoRequests: [
  method: 'POST' | 'DELETE',
  path: string,
  body: object,
  side: 'customer' | 'photographer',
  statuses: string[],
][] = [
  ['POST', '/orders/one_click_uploading_by_one/', form('image'), 'photographer', ['6', '8']],
  ['DELETE', '/orders/one_click_uploading_by_one/', gone, 'photographer', ['6', '8']],
  ['POST', '/orders/customer_choose_refine/', { choose_refine_list: [{ url: 'a' }] }, 'customer', ['8', '10']],
  ['POST', '/orders/upload_refine/', form('image'), 'photographer', ['10', '11']],
  ['DELETE', '/orders/upload_refine/', gone, 'photographer', ['10', '11']],
  ['POST', '/orders/one_click_up_vcr/', form('vcr'), 'photographer', ['10', '11']],
  ['DELETE', '/orders/one_click_up_vcr/', gone, 'photographer', ['10', '11']],
  ['POST', '/orders/refunding_order_imgs/', form('image'), 'customer', ['5']],
  ['POST', '/orders/appeal_img/', form('image'), 'customer', ['33']],
]

it('takes and deletes photos for one side alone, and in the right statuses alone', async () => {
  const { find, people } = await start()
  const statuses = ['1', '3', '5', '6', '8', '10', '11', '12', '13', '15', '16', '20', '31', '32', '33', '34']
  const files: Record<string, string> = { image: 'jpg', vcr: 'webm' }
  for (const [method, path, fields, side, open] of photoRequests) {
    const send = async (who: keyof typeof people, order_id: string) => {
      const body = new FormData()
      const { form: part, ...others } = fields as { form?: string }
      body.append('order_id', order_id)
      if (part) body.append(part, new Blob(['no picture']), `a.${files[part]}`)
      const json = { headers: { 'content-type': 'application/json' }, body: JSON.stringify({ order_id, ...others }) }
      const answer = await people[who].fetch(path, { method, ...(part ? { body } : json) })
      return ((await answer.json()) as { ret: string }).ret
    }
    const taken = []
    for (const status of statuses) {
      const { id } = find(status)
      if ((await send(side, id)) !== Answer.notAllowed) taken.push(status)
      const partner = side === 'customer' ? 'photographer' : 'customer'
      expect([path, await send('stranger', id), await send(partner, id)]).toEqual([
        path,
        Answer.gone,
        Answer.notAllowed,
      ])
    }
    expect([method, path, taken]).toEqual([method, path, open])
  }
})

it.each([
  ['the pictures that it names, and drops the others', ['b'], ['b']],
  ['all that came before, where the app names none', undefined, ['a', 'b']],
  ['none that has gone', ['b', 'gone'], undefined],
])('takes with an appeal %s', async (_, named, taken) => {
  const { server, find, people } = await start()
  const { id: order_id } = find(OrderStatus.refundRefused)
  const addresses: Record<string, string> = { gone: 'files/2026/01/gone.jpg' }
  for (const [name, background] of Object.entries({ a: 'red', b: 'blue' })) {
    const picture = sharp({ create: { width: 9, height: 9, channels: 3, background } }).jpeg()
    const body = new FormData()
    body.append('order_id', order_id)
    body.append('image', new Blob([new Uint8Array(await picture.toBuffer())]), name)
    const answer = await people.customer.fetch('/orders/appeal_img/', { method: 'POST', body })
    addresses[name] = ((await answer.json()) as { data: string }).data
  }
  const appeal = { order_id, appeal_text: '天气不好', imgs: named?.map((name) => addresses[name]) }
  // The second one is a retry after a lost answer.
  for (const _try of [1, 2]) {
    const { ret } = await people.customer.post('/orders/appeal/', appeal)
    expect(ret).toBe(taken ? Answer.done : Answer.outdated)
  }
  const proofs = server.relations.photosOf(order_id).filter(({ kind }) => kind === 'appealProof')
  expect(proofs.map(({ picture, task }) => [picture.name, task !== undefined])).toEqual(
    (taken ?? ['a', 'b']).map((name) => [name, taken !== undefined]),
  )
})

it('shows a photo once its own upload is complete, even if that has paused for weeks', async () => {
  const { server, find, people } = await start()
  const { id: order_id } = find('6')
  const { customer, photographer } = people
  const send = async (task: string, color: string) => {
    const bytes = await sharp({ create: { width: 9, height: 9, channels: 3, background: color } })
      .jpeg()
      .toBuffer()
    const form = new FormData()
    form.append('order_id', order_id)
    form.append('image', new Blob([new Uint8Array(bytes)]), `${color}.jpg`)
    const headers = { 'Upload-Task': task }
    const path = '/orders/one_click_uploading_by_one/'
    return (await (await photographer.fetch(path, { method: 'POST', headers, body: form })).json()) as { data: string }
  }
  const close = async (task: string, refine_list: string[] = []) => {
    const headers = { 'Upload-Task': task, 'content-type': 'application/json' }
    const body = JSON.stringify({ order_id, refine_list })
    const answer = await photographer.fetch('/orders/recommend_refine/', { method: 'POST', headers, body })
    return ((await answer.json()) as { ret: string }).ret
  }
  const seen = async () => {
    const { data } = await customer.get('/orders/customer_choose_refine/', { order_id })
    return [data.recommend_refine_infos, data.other_negative_infos].map((list) =>
      list.map(({ name }: { name: string }) => name),
    )
  }
  for (const color of ['red', 'green']) await send('given up', color)
  await send('sent', 'green')
  server.clock.advance(20 * day)
  await server.runMinuteJobs()
  const blue = await send('sent', 'blue')
  expect([await close('sent', [blue.data]), await close('sent', [blue.data])]).toEqual(['90', '90'])
  expect(await seen()).toEqual([['blue.jpg'], ['green.jpg']])
  const choose = (url: string) =>
    customer.post('/orders/customer_choose_refine/', { order_id, choose_refine_list: [{ url, requirement: '亮一点' }] })
  expect((await choose('files/2026/01/gone.jpg')).ret).toBe(Answer.outdated)
  expect((await choose(blue.data)).ret).toBe('90')
  expect(await close('sent')).toBe('90')
  expect(await close('late')).toBe(Answer.notAllowed)
  expect((await photographer.get('/orders/get_to_be_refines/', { order_id })).data).toMatchObject([
    { name: 'blue.jpg', requirement: '亮一点' },
  ])
})

it('takes a choice or an acceptance only for the photos that the customer has seen', async () => {
  const { server, orders, find, people } = await start()
  const { customer, photographer } = people
  const { id: order_id } = find('8')
  const { data } = await customer.get('/orders/customer_choose_refine/', { order_id })
  const [one, other] = data.other_negative_infos.map((photo: { img_url: string }) => [
    { url: photo.img_url, requirement: '' },
  ])
  const choose = async (choose_refine_list: object[], shown_choice: object[]) =>
    (await customer.post('/orders/customer_choose_refine/', { order_id, choose_refine_list, shown_choice })).ret
  expect(await choose(one, [])).toBe('90')
  // From a phone that does not know of the first choice; then from one that does, with a retry.
  expect([await choose(other, []), await choose(other, one), await choose(other, one)]).toEqual([
    Answer.outdated,
    Answer.done,
    Answer.done,
  ])

  const delivery = { order_id: find('11').id }
  const photos = (await customer.get('/orders/upload_refine/', delivery)).data
  const clips = (await customer.get('/orders/one_click_up_vcr/', delivery)).data
  const [first, ...others] = [...photos, ...clips].map(({ img_url, vcr_url }) => img_url ?? vcr_url)
  const letters = server.store.tables.letters.size
  for (const { img_url } of photos.slice(0, 2)) {
    expect((await photographer.send('DELETE', '/orders/upload_refine/', { ...delivery, img_url })).ret).toBe('90')
  }
  expect(server.store.tables.letters.size - letters).toBe(1)
  const receive = async (shown_photos: string[]) =>
    (await customer.post('/orders/confirm_refine_signal/', { ...delivery, shown_photos })).ret
  expect(await receive([first, ...others])).toBe(Answer.outdated)
  expect(orders.get(delivery.order_id)?.status).toBe('11')
  const present = others.slice(1)
  expect([await receive(present), await receive(present)]).toEqual(['90', '90'])
})

it('takes photos out of a choice, but never the last one', async () => {
  const { find, people } = await start()
  const { id: order_id } = find('10')
  const { customer } = people
  const chosen = async () => (await customer.get('/orders/get_to_be_refines/', { order_id })).data
  for (const { img_url } of await chosen())
    await customer.send('DELETE', '/orders/get_to_be_refines/', { order_id, img_url })
  expect(await chosen()).toHaveLength(1)
})

it('refuses another choice once the retouching has begun', async () => {
  const { find, people } = await start()
  const { id: order_id } = find('11')
  const { customer } = people
  const chosen = async () => (await customer.get('/orders/get_to_be_refines/', { order_id })).data
  const before = await chosen()
  const [{ img_url: url }] = before
  const choose_refine_list = [{ url, requirement: '' }]
  expect((await customer.post('/orders/customer_choose_refine/', { order_id, choose_refine_list })).ret).toBe(
    Answer.notAllowed,
  )
  expect(await chosen()).toEqual(before)
})

it.each([
  [1.9 * hour, 40, '0', 100],
  [3 * hour, 30, '0', 100],
  [3 * hour, 29.9, '0', 50],
  [3 * hour, 15, '0', 50],
  [3 * hour, 7, '0', 20],
  [3 * hour, 6.9, '0', 0],
  [3 * hour, 1, '2', 100],
])(
  'refunds by the rule that gives most: %d after booking, %d days ahead, reason %s: %d percent',
  async (age, ahead, refund_choose, percent) => {
    const { server, orders, find, people } = await start()
    const now = server.clock.now()
    // The request takes some time, so begin a little later.
    const order = orders.put({
      ...find('5'),
      createdAt: now - age,
      beginsAt: now + ahead * day + minute,
      total: 10_000,
    })
    const quote = await people.customer.get('/orders/refunding_order/', { order_id: order.id, refund_choose })
    await people.customer.post('/orders/refunding_order/', { order_id: order.id, refund_choose })
    const { data } = await people.photographer.get('/orders/refunding_status/', { order_id: order.id })
    expect(data.refund_price).toBe(String(percent))
    expect(quote.data).toEqual({ total_price: '100', refund_policy: data.refund_policy })
  },
)

it('refunds by the rule that was shown, and refuses when another one holds by now', async () => {
  const { server, orders, find, people } = await start()
  const { id: order_id } = orders.put({ ...find('5'), createdAt: 0, beginsAt: server.clock.now() + 15 * day + minute })
  const readRule = async () =>
    (await people.customer.get('/orders/order_inform/', { order_id })).data.refund_rules[RefundReason.changedMind]
  const ask = (refund_rule: string) =>
    people.customer.post('/orders/refunding_order/', { order_id, refund_choose: RefundReason.changedMind, refund_rule })
  const half = await readRule()
  server.clock.advance(hour)
  expect(await ask(half)).toMatchObject({ ret: Answer.outdated, errmsg: '退款规则已变更，请重新确认' })
  expect(orders.get(order_id)?.status).toBe('5')
  const fifth = await readRule()
  expect((await ask(fifth)).ret).toBe('90')
  // A retry after a lost answer, when the rule has changed.
  server.clock.advance(10 * day)
  expect((await ask(fifth)).ret).toBe('90')
  // The card names the refunded amount.
  await people.photographer.post('/orders/refunded_order/', { order_id, status: '32' })
  const basic_price = priceText(share(orders.get(order_id)?.total ?? 0, 20))
  const cards = server.store.tables.messages.all().map(({ frame }) => frame.data)
  expect(cards).toContainEqual(expect.objectContaining({ order_id, status: '32', basic_price }))
})

it('understands older apps that send the sentence of a rule, however it is worded by now', () => {
  const sent = ['50% 15 days ahead', '提前15天取消可获得50%退款', '提前15天可退一半', '提前7天取消可获得20%退款']
  const half = { name: '50% 15 days ahead', text: '提前15天可退一半', percent: 50, holds: () => true }
  expect(sent.map((rule) => meansRule(rule, half))).toEqual([true, true, true, false])
})

it('counts the hours of free cancellation from the acceptance on: before, the customer could not cancel', async () => {
  const { server, orders, find, people } = await start()
  const now = server.clock.now()
  const { id: order_id } = orders.put({ ...find('3'), createdAt: now - 20 * hour, beginsAt: now + 3 * day })
  await people.photographer.post('/orders/camerist_receive_order/', { order_id, status: '5' })
  server.clock.advance(1.9 * hour)
  await people.customer.post('/orders/refunding_order/', { order_id, refund_choose: '0' })
  const { refund, total } = orders.get(order_id) as Order
  expect(refund?.amount).toBe(total)
})

const { toReceive, toRate, paidBack } = OrderStatus

it.each<[sent: number, inPackage: string, banned: string, end: OrderStatus]>([
  [6, '9', '', toRate],
  [5, '9', '', toReceive],
  [4, '4', '', toRate],
  [3, '4', '', toReceive],
  // The photographer has deleted all of them.
  [0, '0', '', toReceive],
  [5, '9', fish, toRate],
  [6, '9', deer, paidBack],
  [1, '9', deer, paidBack],
])(
  'after a week without an answer to %i of 6 chosen photos, %s in the package, with "%s" banned, is in the announced status %s',
  async (sent, inPackage, banned, end) => {
    const { server, orders, find, people } = await start()
    const { store, relations, ledger, clock } = server
    const { accounts, bookings, orderPhotos } = store.tables
    const { id, total } = find(toReceive)
    const booking = bookings.get(id) as Booking
    bookings.put({ ...booking, item: { ...booking.item, refinement_numbers: inPackage } })
    const refined = relations.photosOf(id).filter(({ kind }) => kind === 'refined')
    for (const { picture } of refined.slice(sent)) orderPhotos.remove(picture.url)
    const account = accounts.get(banned)
    if (account) accounts.put({ ...account, isBanned: true })
    const reader = banned === fish ? people.photographer : people.customer
    const read = async () => (await reader.get('/orders/notice_to_order_inform', { order_id: id })).data
    expect(await read()).toMatchObject({ chosen_count: 6, refined_count: sent })
    expect((await read()).next_status ?? toReceive).toBe(end)
    clock.advance(6 * day)
    await server.runMinuteJobs()
    expect(orders.get(id)?.status).toBe(toReceive)
    clock.advance(day)
    await server.runMinuteJobs()
    // The customer keeps the photos, also after a refund.
    expect(await read()).toMatchObject({ status: end, refined_count: sent })
    expect(ledger.holds(`order ${id}`)).toBe(end === toReceive ? total : 0)
    if (end === paidBack) expect(orders.get(id)?.refund?.amount).toBe(total)
  },
)

it('does not count photos that were added without a notice, however old the others are', async () => {
  const { server, orders, find, people } = await start()
  const { id: order_id } = find(toReceive)
  const { orderPhotos } = server.store.tables
  const refined = server.relations.photosOf(order_id).filter(({ kind }) => kind === 'refined')
  const [last, ...rest] = refined.slice(5)
  if (!last) throw new Error('Too few photos')
  for (const { picture } of [last, ...rest]) orderPhotos.remove(picture.url)
  const waits = async () => {
    server.clock.advance(8 * day)
    await server.runMinuteJobs()
    return orders.get(order_id)?.status
  }
  expect(await waits()).toBe(toReceive)
  orderPhotos.put({ ...last, picture: { ...last.picture, uploadedAt: server.clock.now() } })
  expect(await waits()).toBe(toReceive)
  await people.photographer.post('/orders/accomplish_upload_refine_signal/', { order_id })
  await server.runMinuteJobs()
  expect(orders.get(order_id)?.status).toBe(toReceive)
  expect(await waits()).toBe(toRate)
})

it('lets a customer change a choice of all photos of a large wedding, with a note for each', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  const { orders, orderPhotos } = server.store.tables
  const order = orders.all().find(({ customer, status }) => customer === '100000301' && status === '8')
  const photo = orderPhotos.all().find(({ orderId }) => orderId === order?.id)
  if (!order || !photo) throw new Error('No photos to choose from')
  const urls = Array.from({ length: 5000 }, (_, place) => `files/2027/01/${String(place).padStart(32, '0')}.jpg`)
  server.store.inOneGo(() => {
    for (const url of urls) orderPhotos.put({ ...photo, picture: { ...photo.picture, url } })
  })
  const choose = async (wish: string, before?: string) => {
    const choiceWith = (text: string) => urls.map((url) => ({ url, requirement: text.repeat(100) }))
    const shown_choice = before === undefined ? [] : choiceWith(before)
    const body = { order_id: order.id, choose_refine_list: choiceWith(wish), shown_choice }
    return (await visitor.post('/orders/customer_choose_refine/', body)).ret
  }
  expect([await choose('亮'), await choose('暗', '亮')]).toEqual(['90', '90'])
})

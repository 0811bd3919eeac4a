/*
 * Plays the customer (`fish`) and the photographer (`deer`) of one shoot against a freshly started
 * server, and checks when each may read what the other wrote. Every test takes the customer's
 * order in status '13' and puts a picture straight into `looseUploads`, because an evaluation by a
 * customer is refused without one. The ratings then go through the routes, and the answers are
 * compared with the tables and notices of that same server.
 */
import { expect, it, vi } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day } from '../clock.ts'
import { startTestServer, Visitor } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'

it('shows the evaluations once both sides have rated, or after a while, and moves the order once', async () => {
  const { server, address } = await startTestServer()
  const [customer, photographer, guest] = [new Visitor(address), new Visitor(address), new Visitor(address)]
  await Promise.all([customer.login(fish), photographer.login(deer)])
  const { orders, looseUploads } = server.store.tables
  const order = server.relations.ordersAsCustomer(fish).find(({ status }) => status === '13')
  if (!order) throw new Error('No order to rate')
  const order_id = order.id
  const url = 'files/2026/01/own.jpg'
  const file = { width: 9, height: 9, name: '', hash: '', size: 1, uploadedAt: 0 }
  looseUploads.put({ url, ...file, owner: fish, isNamed: false })
  const words = {
    ...{ order_id, content: '很自在', title: '湖边', imgs: [url, 'files/another.jpg'] },
    ...{ global_stars: '5', camerist_stars: '5', dresser_stars: '4', truing_stars: '5', allow_camerist_share: '1' },
  }
  const rate = (who: Visitor, side: string, body: object) => who.post(`/comments/${side}_feedback/`, body)
  expect((await rate(photographer, 'consumer', words)).ret).toBe(Answer.notAllowed)
  // The second, equal request stands for a retry. It gets the same '90' but must not move the
  // order again, which the status '14' below confirms: one step on from '13'.
  expect([(await rate(customer, 'consumer', words)).ret, (await rate(customer, 'consumer', words)).ret]).toEqual([
    '90',
    '90',
  ])
  // Other text or a single changed star makes it a new opinion instead of a retry, so it is
  // refused and the first evaluation stays.
  for (const other of [{ content: '别的' }, { truing_stars: '1' }])
    expect((await rate(customer, 'consumer', { ...words, ...other })).ret).toBe(Answer.notAllowed)
  expect(orders.get(order_id)?.status).toBe('14')

  // A hidden story comes back as an empty `story_info`, so its `content` reads as `undefined`
  // instead of failing.
  const seen = async (who: Visitor) => (await who.get('/comments/order_comment/', { order_id })).data.story_info.content
  const publicly = async () => {
    const { data } = await guest.get('/comments/all_story/', { spu_id: order.seriesId })
    return data.filter(({ order_id: id }: { order_id: string }) => id === order_id).length
  }
  // Looks for the story by title in the customer's list, then opens it by id. If the list leaves
  // it out, the result is `undefined` and nothing is opened, so '90' means both listed and
  // readable.
  const told = async (who: Visitor) => {
    const { data } = await who.get('/usr/my_story/', { username: fish, range_begin: '0', range_end: '20' })
    const story = data.find(({ title }: { title: string }) => title === words.title)
    return story && (await who.get('/works/independent_display/', { nid: story.story_id })).ret
  }
  expect([await seen(customer), await seen(photographer), await publicly()]).toEqual(['很自在', undefined, 0])
  expect([await told(customer), await told(photographer)]).toEqual(['90', undefined])
  const guestPiece = { order_id, imgs: [url], title: '', text: '' }
  expect((await photographer.post('/works/up_guest_works/', guestPiece)).ret).toBe(Answer.notAllowed)

  server.clock.advance(16 * day)
  // The wait alone reveals the evaluation: the photographer has still not rated at this point.
  expect([await seen(photographer), await publicly()]).toEqual(['很自在', 1])
  const score = async () => (await photographer.get('/orders/notice_to_order_inform', { order_id })).data.score
  // Has to be read before the one-star rating, which is expected to pull the score down.
  const before = await score()
  expect((await rate(photographer, 'camerist', { order_id, global_stars: '1', content: '准时' })).ret).toBe('90')
  expect(orders.get(order_id)?.status).toBe('16')
  expect(await score()).toBeLessThan(before)
})

it('sends notices of an evaluation once both sides have rated, and none again of another story of that shoot', async () => {
  const { server, address } = await startTestServer()
  const [customer, photographer] = [new Visitor(address), new Visitor(address)]
  await Promise.all([customer.login(fish), photographer.login(deer)])
  const order = server.relations.ordersAsCustomer(fish).find(({ status }) => status === '13')
  const order_id = order?.id ?? ''
  const url = 'files/2026/01/own.jpg'
  const file = { width: 9, height: 9, name: '', hash: '', size: 1, uploadedAt: 0 }
  server.store.tables.looseUploads.put({ url, ...file, owner: fish, isNamed: false })
  // The spy must be in place before the first post, or the notice for the story would be missed.
  const told = vi.spyOn(server.notices, 'published')
  const words = { order_id, imgs: [url], title: '湖边' }
  const stars = { global_stars: '5', camerist_stars: '5', dresser_stars: '5', truing_stars: '5' }
  await customer.post('/comments/order_story/', { ...words, content: '故事' })
  // Names the same picture as the story before it, so the picture must still be found after the
  // first post has kept it. Without any picture this evaluation would be refused.
  await customer.post('/comments/consumer_feedback/', { ...words, ...stars, content: '评价' })
  await photographer.post('/comments/camerist_feedback/', { order_id, global_stars: '5', content: '准时' })
  // Exactly two calls: '故事' at its own publishing, '评价' only from the photographer's rating. A
  // notice at the customer's rating as well would make three.
  expect(told.mock.calls.map(([entry]) => 'text' in entry && entry.text)).toEqual(['故事', '评价'])
})

it('hides the evaluation by the photographer until the customer has rated, and keeps an earlier ban on sharing the photos', async () => {
  const { server, signIn } = await startTestServer()
  const [customer, photographer] = [await signIn(fish), await signIn(deer)]
  const { albumRules, looseUploads } = server.store.tables
  const order_id = server.relations.ordersAsCustomer(fish).find(({ status }) => status === '13')?.id ?? ''
  const url = 'files/2026/01/own.jpg'
  looseUploads.put({
    url,
    width: 9,
    height: 9,
    name: '',
    hash: '',
    size: 1,
    uploadedAt: 0,
    owner: fish,
    isNamed: false,
  })
  const read = async () =>
    (await customer.get('/comments/order_comment/', { order_id })).data.camerist_evaluation_info?.content
  await customer.post('/orders/album_allow/', { order_id, allow_type: '0', allow_choose: '1' })
  // Here the photographer goes first, so the order reaches `ratedByBoth` by the other path.
  await photographer.post('/comments/camerist_feedback/', { order_id, global_stars: '1', content: '迟到' })
  expect(await read()).toBeUndefined()
  const stars = { global_stars: '5', camerist_stars: '5', dresser_stars: '5', truing_stars: '5' }
  const words = { order_id, imgs: [url], title: '湖边', content: '很自在', allow_camerist_share: '0' }
  expect((await customer.post('/comments/consumer_feedback/', { ...words, ...stars })).ret).toBe('90')
  // The evaluation sent '0', which forbids nothing by itself. The ban set through `album_allow`
  // survives because the two are joined with "or": true or false stays true.
  expect([await read(), albumRules.get(order_id)?.noCameristShare]).toEqual(['迟到', true])
})

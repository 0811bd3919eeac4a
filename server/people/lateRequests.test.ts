import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { minute } from '../clock.ts'
import { type Reply, startTestServer, type Visitor } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'

type Change = ['POST' | 'DELETE', path: string, values: object]
type Request = Change | ['GET', path: string, values: object]

/** Sends a request that left the phone at this time. */
async function send(who: Visitor, sentAt: number, ...[method, path, values]: Request): Promise<Reply> {
  const headers = { 'content-type': 'application/json', 'sent-at': String(sentAt) }
  const body = method === 'GET' ? undefined : JSON.stringify(values)
  return (await who.fetch(path, { method, headers, body })).json() as Promise<Reply>
}

it.each<[string, string, Change, Request]>([
  [
    'a follow',
    fish,
    ['POST', '/usr/my_focus/', { focus_user: deer, focus: '1' }],
    ['POST', '/usr/my_focus/', { focus_user: deer, focus: '0' }],
  ],
  [
    'a switch',
    fish,
    ['POST', '/usr/set_privacy/', { allow_fans_comment_me: '0' }],
    ['POST', '/usr/set_privacy/', { allow_fans_comment_me: '1' }],
  ],
  [
    'the account for withdrawals',
    deer,
    ['POST', '/pay/alipay/bind_id/', { user_id: '2088000000000001' }],
    ['DELETE', '/pay/alipay/bind_id/', {}],
  ],
  [
    'an edit that was given up',
    deer,
    ['DELETE', '/works/edit_series_img/', { spu_id: 's1007', key_name: 'cover', img_url_list: ['a.jpg'] }],
    ['GET', '/works/edit_series_img/?spu_id=s1007', {}],
  ],
])('refuses a late request about %s, but not a repeated one', async (_, username, older, newer) => {
  const { signIn, server } = await startTestServer()
  const phone = await signIn(username)
  const answers = [await send(phone, 2, ...newer), await send(phone, 1, ...older), await send(phone, 2, ...newer)]
  expect(answers.map(({ ret }) => ret)).toEqual(['90', Answer.outdated, '90'])
  // Another phone has a clock of its own, and older apps name no time.
  expect((await send(await signIn(username), 1, ...older)).ret).toBe('90')
  expect((await phone.send(...older)).ret).toBe('90')
  server.clock.advance(2 * minute)
  expect((await send(phone, 1, ...older)).ret).toBe('90')
})

it('does not bring back what was deleted, unless the user publishes it again', async () => {
  const { signIn, server } = await startTestServer()
  const { relations, store } = server
  const orders = relations.ordersAsPhotographer(deer).filter(({ status }) => status === OrderStatus.ratedByBoth)
  const order_id = orders[0]?.id ?? ''
  const imgs = store.tables.orderPhotos
    .all()
    .flatMap(({ orderId, kind, picture }) => (orderId === order_id && kind === 'refined' ? picture.url : []))
  const phone = await signIn(deer)

  const pieces = () => relations.guestPiecesOf(order_id).filter(({ isDeleted }) => !isDeleted)
  const before = pieces().length
  const publish = async (sentAt: number) => {
    const piece = { order_id, title: '西湖', text: '夏天', imgs }
    return [(await send(phone, sentAt, 'POST', '/works/up_guest_works/', piece)).ret, pieces().length - before]
  }
  expect(await publish(1)).toEqual(['90', 1])
  const works_id = pieces().at(-1)?.id
  await send(phone, 2, 'DELETE', '/works/up_guest_works/', { works_id })
  expect([await publish(1), await publish(3)]).toEqual([
    [Answer.outdated, 0],
    ['90', 1],
  ])

  const comment = { nid: pieces().at(-1)?.id, comment: '好美', sending: 'm1' }
  const say = (sentAt: number) => send(phone, sentAt, 'POST', '/comments/comment_area/', comment)
  const { data: floor_id } = await say(1)
  await send(phone, 2, 'DELETE', '/comments/comment_area/', { floor_id })
  expect([(await say(1)).ret, (await say(3)).data]).toEqual([Answer.outdated, floor_id + 1])
})

import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import type { Order } from '../tables/orders.ts'
import { startTestServer, type Visitor } from '../testing.ts'

it('shows a series off sale, but not one that is gone', async () => {
  const { visitor } = await startTestServer()
  const show = (spu_id: string) => visitor.get('/works/series/', { spu_id })
  const picture = { img_url: expect.any(String), width: expect.stringMatching(/^\d+$/) }
  expect((await show('s1007')).data).toMatchObject({
    ...{ camerist_id: '100000201', nickname: '林见鹿', style: ['2001', '2004'], package_num: 3, is_online: '0' },
    packages: [{ num: 1, basic_price: '599', shoot_hour: '2', shoot_day: '' }, { num: 2 }, { num: 3 }],
    ...{ cover_imgs: expect.arrayContaining([expect.objectContaining(picture)]), intro_imgs: [expect.anything()] },
  })
  expect((await show('s1028')).data).toMatchObject({ is_online: '1', is_deleted: '0' })
  for (const gone of ['s1041', 's9999', 'w2001', '']) {
    expect(await show(gone)).toEqual({ ret: Answer.seriesDeleted, errmsg: expect.any(String) })
  }
})

it('shows what is off sale to the photographer alone, after the others', async () => {
  const { visitor } = await startTestServer()
  const listed = async () => {
    const { data } = await visitor.get('/usr/series_show/', { username: '100000209' })
    return data.map((series: { is_online: string }) => series.is_online)
  }
  expect(await listed()).toEqual(['0', '0', '0'])
  await visitor.login('100000209')
  expect(await listed()).toEqual(['0', '0', '0', '1'])
})

it('offers the first-order discount to customers without an order', async () => {
  const { server, visitor } = await startTestServer()
  const isFirst = async () => (await visitor.get('/activity/a4_is_first_order/', { spu_id: 's1007' })).data
  expect(await isFirst()).toBe('0')
  await visitor.login('100000301')
  expect(await isFirst()).toBe('0')
  await visitor.login('100000201')
  expect(await isFirst()).toBe('0')
  await visitor.login('100000306')
  expect(await isFirst()).toBe('1')

  const [order] = server.store.tables.orders.all()
  if (!order) throw new Error('No order')
  const given = { ...order, id: '1', customer: '100000306', paidAt: 1, total: 100_00, refund: undefined }
  const refund = { askedAt: 1, clause: '', choice: RefundReason.changedMind, otherReason: '' }
  const ends: [Partial<Order>, isFirst: string][] = [
    [{ status: '20', paidAt: undefined }, '1'],
    // What the photographer has refused, or left to lapse.
    [{ status: '20' }, '1'],
    [{ status: '4' }, '1'],
    [{ status: '32' }, '1'],
    [{ status: '32', refund: { ...refund, amount: 100_00 } }, '1'],
    [{ status: '32', refund: { ...refund, amount: 50_00 } }, '0'],
    // Cancelled before it began: whatever the photographer answers, all or a part comes back.
    [{ status: '31', refund: { ...refund, amount: 100_00 } }, '1'],
    [{ status: '31', refund: { ...refund, amount: 50_00 } }, '0'],
    [{ status: '5' }, '0'],
    // Orders by a link have no discount, so they do not use it up.
    [{ status: '5', activity: '2' }, '1'],
    [{ status: '15', activity: '3' }, '1'],
    // An unpaid first order is replaced by another one at the same photographer. Elsewhere there is no discount meanwhile.
    [{ status: '1', activity: '4', photographer: '100000201' }, '1'],
    [{ status: '1', activity: '4', photographer: '100000209' }, '0'],
    [{ status: '1', activity: '1', photographer: '100000209' }, '1'],
  ]
  for (const [end, expected] of ends) {
    server.store.tables.orders.put({ ...given, ...end })
    expect([end, await isFirst()]).toEqual([end, expected])
  }
})

it('hands out evaluations and photos in pages, none twice', async () => {
  const { visitor } = await startTestServer()
  const stories = await allPages(visitor, '/comments/all_story/')
  expect(stories).toHaveLength(45)
  expect(new Set(stories.map((story) => story.story_id)).size).toBe(45)
  const photos = await allPages(visitor, '/works/series_wall/')
  expect(photos).toHaveLength(130)
  expect(new Set(photos.map((photo) => photo.img_url)).size).toBe(130)
  for (const path of ['/comments/all_story/', '/works/series_wall/']) {
    expect(await visitor.get(path, { spu_id: 's1034' })).toMatchObject({ ret: '90', data: [] })
  }
})

async function allPages(visitor: Visitor, path: string) {
  const entries: Record<string, string>[] = []
  for (let begin = 0; ; begin += 20) {
    const window = { range_begin: String(begin), range_end: String(begin + 20) }
    const { data } = await visitor.get(path, { spu_id: 's1007', ...window })
    if (data.length === 0) return entries
    entries.push(...data)
  }
}

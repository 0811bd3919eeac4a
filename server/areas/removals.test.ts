import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer, type Visitor } from '../testing.ts'

async function remove(visitor: Visitor, path: string, body: object): Promise<string> {
  const headers = { 'content-type': 'application/json' }
  const reply = await visitor.fetch(path, { method: 'DELETE', headers, body: JSON.stringify(body) })
  return ((await reply.json()) as { ret: string }).ret
}

const ids = async (visitor: Visitor, path: string, query = {}) =>
  (await visitor.get(path, query)).data.map(
    (entry: Record<string, string>) => entry.works_id ?? entry.article_id ?? entry.story_id ?? entry.img_url,
  )

it('lets only the author delete an entry, which then is gone everywhere', async () => {
  const { server, visitor } = await startTestServer()
  const work = server.store.tables.entries.all().find((entry) => entry.kind === 'work' && entry.seriesId === 's1007')
  if (work?.kind !== 'work') throw new Error('No work')
  const works_id = work.id
  const isFound = async () => {
    const wall = await ids(visitor, '/works/series_wall/', { spu_id: 's1007' })
    return [
      (await ids(visitor, '/main/recommend/')).includes(works_id),
      wall.includes(work.pictures[0]?.url),
      (await visitor.get('/works/independent_display/', { nid: works_id })).ret === '90',
    ]
  }
  expect(await isFound()).toEqual([true, true, true])
  expect(await remove(visitor, '/works/up_works/', { works_id })).toBe(Answer.signedOut)
  await visitor.login('100000202')
  expect(await remove(visitor, '/works/up_works/', { works_id })).toBe(Answer.notAllowed)
  expect(await isFound()).toEqual([true, true, true])
  await visitor.login(work.author)
  expect(await remove(visitor, '/works/up_guest_works/', { works_id })).toBe('90')
  expect(await remove(visitor, '/works/up_guest_works/', { works_id })).toBe('90')
  await visitor.post('/usr/logout/')
  expect(await isFound()).toEqual([false, false, false])
})

it('shows authors their own articles in the feed, and lets nobody else delete them', async () => {
  const { server, signIn } = await startTestServer()
  const [author, other] = [await signIn('100000201'), await signIn('100000202')]
  await author.post('/works/up_article/', { title: '早起', body: '[]' })
  const article_id = server.relations.entriesOf('100000201').at(-1)?.id ?? ''
  const isShown = async () => (await ids(author, '/main/recommend/')).includes(article_id)
  expect(await remove(other, '/works/up_article/', { article_id })).toBe(Answer.notAllowed)
  expect(await isShown()).toBe(true)
  expect(await remove(author, '/works/up_article/', { article_id })).toBe('90')
  expect(await isShown()).toBe(false)
})

it('keeps an evaluation until both sides have written', async () => {
  const { server, visitor } = await startTestServer()
  const { entries, orders } = server.store.tables
  const story = server.relations.entriesOf('100000301').find((entry) => entry.kind === 'story')
  const order = story?.kind === 'story' && orders.get(story.orderId)
  if (!order) throw new Error('No story')
  await visitor.login('100000301')
  orders.put({ ...order, status: '14' })
  expect(await remove(visitor, '/comments/consumer_feedback/', { story_id: story.id })).toBe(Answer.notBothRated)
  expect(entries.get(story.id)?.isDeleted).toBe(false)
  orders.put({ ...order, status: '16' })
  expect(await remove(visitor, '/comments/consumer_feedback/', { story_id: story.id })).toBe('90')
  expect(entries.get(story.id)?.isDeleted).toBe(true)
})

it('hides or reports a story, though a phone names its series first', async () => {
  const { server, visitor } = await startTestServer()
  const { entries, dislikes, complaints } = server.store.tables
  const story = entries.all().find((entry) => entry.kind === 'story' && entry.author !== '100000301')
  if (story?.kind !== 'story') throw new Error('No story')
  await visitor.login('100000301')
  const ids = { nid: story.seriesId, type: '4', story_id: story.id }
  await visitor.post('/main/unlike/', ids)
  await visitor.post('/main/complain/', { complain_choose: '1', ...ids })
  expect([dislikes.all().at(-1)?.entryId, complaints.all().at(-1)?.entryId]).toEqual([story.id, story.id])
})

it('hides an entry from the feeds of users who are not interested in it', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  const [nid] = await ids(visitor, '/main/dynamic_range/')
  const entry = server.store.tables.entries.get(nid)
  const tag = entry && 'tags' in entry && entry.tags[0]
  expect(await ids(visitor, '/works/circles/', { tag })).toContain(nid)
  expect((await visitor.post('/main/unlike/', { nid, type: '1' })).ret).toBe('90')
  for (const path of ['/main/dynamic_range/', '/main/recommend/', '/works/circles/']) {
    expect(await ids(visitor, path, { tag })).not.toContain(nid)
  }
  await visitor.login('100000304')
  expect(await ids(visitor, '/main/recommend/')).toContain(nid)
})

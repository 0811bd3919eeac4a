import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer, type Visitor } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'
const sugar = '100000304'

async function start() {
  const { server, signIn } = await startTestServer()
  const { relations } = server
  const entry = relations.entriesOf(deer).find(({ id, kind }) => kind === 'work' && !relations.commentsOf.count(id))
  if (!entry) throw new Error('No work without comments')
  const remove = async (who: Visitor, path: string, body: object) => {
    const headers = { 'content-type': 'application/json' }
    const answer = await who.fetch(path, { method: 'DELETE', headers, body: JSON.stringify(body) })
    return ((await answer.json()) as { ret: string }).ret
  }
  return { server, signIn, remove, nid: entry.id }
}

const area = '/comments/comment_area/'
const detail = '/comments/comment_area_detail/'

it('stores a comment once, however often it is sent, and lists replies below their floor', async () => {
  const { signIn, nid, server } = await start()
  const reader = await signIn(fish)
  const letters = server.store.tables.letters.size
  const floor = await reader.post(area, { nid, comment: '好美' })
  expect((await reader.post(area, { nid, comment: '好美' })).data).toBe(floor.data)
  const author = await signIn(deer)
  const reply = await author.post(detail, { nid, floor_id: floor.data, to_user: fish, comment: '谢谢' })
  expect(server.store.tables.letters.size - letters).toBe(2)
  const { data } = await reader.get(area, { nid })
  expect(data).toMatchObject([
    { floor_id: floor.data, to_user: deer, sub_cnt: 1, sub_floor: [{ sub_floor_id: reply.data, to_user: fish }] },
  ])
  await reader.post('/comments/comment_sec_like/', { nid, sub_floor_id: reply.data, thumb: '1' })
  expect((await reader.get(area, { nid })).data[0].sub_floor[0]).toMatchObject({ like_cnt: 1, do_thumb_up: '1' })
})

it('lets a comment be deleted by its writer and by the author of the entry alone, with its replies', async () => {
  const { signIn, remove, nid, server } = await start()
  const [reader, author, stranger] = (await Promise.all([fish, deer, sugar].map(signIn))) as [Visitor, Visitor, Visitor]
  const floor_id = (await reader.post(area, { nid, comment: '好美' })).data
  const sub_floor_id = (await stranger.post(detail, { nid, floor_id, to_user: fish, comment: '同感' })).data
  expect(await remove(reader, detail, { nid, sub_floor_id })).toBe(Answer.notAllowed)
  expect(await remove(stranger, area, { nid, floor_id })).toBe(Answer.notAllowed)
  expect([await remove(author, area, { nid, floor_id }), await remove(author, area, { nid, floor_id })]).toEqual([
    '90',
    '90',
  ])
  expect(server.relations.commentsOf(nid)).toEqual([])
})

it('limits the length of all comments of an account in a day, whatever signs they have', async () => {
  const { signIn, nid } = await start()
  const write = async (who: Visitor, comment: string) => (await who.post(area, { nid, comment })).ret
  const [writer, other] = [await signIn(fish), await signIn(sugar)]
  const answers: string[] = []
  for (let number = 0; number < 10; number++) answers.push(await write(writer, number + '👨‍👩‍👧‍👦'.repeat(999)))
  expect(answers).toEqual([...Array(9).fill(Answer.done), Answer.tooManyTries])
  expect([await write(writer, '好美'), await write(other, '好美')]).toEqual([Answer.done, Answer.done])
})

it('takes comments from followers alone if the author wants it so', async () => {
  const { server, signIn, nid } = await start()
  const { entries, follows } = server.store.tables
  const entry = entries.all().find(({ author, kind }) => author === '100000204' && kind === 'work')
  const reader = await signIn('100000306')
  const say = async () => {
    const { ret, data } = await reader.post(area, { nid: entry?.id, comment: '好美' })
    return [ret, data > 0]
  }
  expect(await say()).toEqual([Answer.followersOnly, false])

  // Below other entries, too, only followers can reply to this user.
  const she = await signIn('100000204')
  const floor_id = (await she.post(area, { nid, comment: '好美' })).data
  const answer = async () => (await reader.post(detail, { nid, floor_id, comment: '你也是' })).ret
  expect(await answer()).toBe(Answer.followersOnly)
  follows.put({ follower: '100000306', target: '100000204', at: 0 })
  expect([await say(), await answer()]).toEqual([['90', true], '90'])
})

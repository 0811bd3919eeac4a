import { expect, it } from 'vitest'
import type { Entry } from '../tables/entries.ts'
import { startTestServer } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'
const sugar = '100000304'
const dew = '100000209'

it('sends a notice of a reply to the user whom it answers, and to the author of the entry', async () => {
  const { server } = await startTestServer()
  const { comments, entries, letters } = server.store.tables
  const earlier = letters.size
  const entry = entries.all().find(({ author }) => author === deer) as Entry
  const say = (id: number, from: string, to: string, text: string, floorId?: number) => {
    server.notices.commented(
      comments.put({ id, entryId: entry.id, from, to, text, at: 0, ...(floorId && { floorId }) }),
    )
  }
  say(9001, fish, deer, '好美, 真的')
  say(9002, deer, fish, '谢谢', 9001)
  say(9003, sugar, deer, '在哪里拍的', 9001)
  say(9004, dew, sugar, '西湖', 9001)
  const told = letters
    .all()
    .slice(earlier)
    .map(({ owner, msgid }) => ({ owner, frame: server.chat.mailboxes.find(owner, msgid)?.frame }))
  expect(told.map(({ owner, frame }) => [owner, frame?.data])).toMatchObject([
    [deer, { from_username: fish, comment1: '好美,\u00a0真的', floor_id: '9001', nid: entry.id }],
    [fish, { from_username: deer, comment1: '好美,\u00a0真的', comment2: '谢谢', sub_floor_id: '9002' }],
    [deer, { from_username: sugar, comment1: '谢谢', comment2: '在哪里拍的' }],
    [sugar, { from_username: dew, comment1: '在哪里拍的', comment2: '西湖', to_nickname: '唐果' }],
    [deer, { from_username: dew, comment1: '在哪里拍的', comment2: '西湖' }],
  ])
  expect(told[0]?.frame?.data).not.toHaveProperty('comment2')
})

/*
 * Runs the comment bloc against a real test server and compares its rows and counts with the
 * server's own data. Each test starts with a fresh server, a logged-in author and an entry whose
 * count matches the store. The long test depends on its order: each step changes the list that the
 * next one loads, posts to or deletes from. Failures are produced by cutting the connection in the
 * interfere hook.
 */
import { startTestServer } from '@server/testing'
import { beforeEach, expect, it } from 'vitest'
import type { DataState } from '@/core/bloc/states'
import { CommentCountEvent, eventBus } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { CommentItem } from '@/models/entries/CommentItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { commonHeaders } from '@/net/exchange'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ContentDetailBloc } from './ContentDetailBloc'
import { recountComments } from './countComments'
import { CommentPostedEvent } from './postComment'
import { sendComment } from './sendComment'

let server: Awaited<ReturnType<typeof startTestServer>>['server']
let entry: WorksItem

/** The work with the most comments, seen by its author, who may delete all of them. */
beforeEach(async () => {
  const started = await startTestServer()
  server = started.server
  const { entries } = server.store.tables
  const count = (id: string) => server.relations.commentsOf.count(id)
  // Sorts by falling number of comments, so the first entry has the most. The long test needs
  // several pages and a thread with many replies.
  const [most] = entries.all().sort((one, other) => count(other.id) - count(one.id))
  if (!most) throw new Error('no entries')
  // The login has to come before its cookie is copied into the common headers, which the client's
  // requests use.
  await started.visitor.login(most.author)
  PreferencesStore.putString('HANDLEINPUTIP', started.address)
  commonHeaders.cookie = started.visitor.cookie
  AppGlobals.currentUser = UserProfile.of({ username: most.author, nickname: '我' })
  entry = WorksItem.of({ id: most.id, type: '1', username: most.author, commented_cnt: String(count(most.id)) })
})

/**
 * Leaves out the 'none' row and the strip of other works, and gives an empty list while the state
 * has none.
 */
const floorsOf = (comments: ContentDetailBloc) =>
  (comments.state as DataState).list?.filter((row): row is CommentItem => row instanceof CommentItem) ?? []

/** Floors and replies, as the server has them now. */
async function allOnServer() {
  const { data } = await ApiClient.get('/comments/comment_area/', { nid: entry.id, range_begin: 0, range_end: 999 })
  return (data as unknown[]).map((floor) => CommentItem.fromJson(floor))
}

/**
 * The order of the top-level comments is compared, that of the replies is not: their ids are
 * sorted on both sides, because a posted reply may be placed first or last.
 */
const numbers = (floors: CommentItem[]) =>
  floors.map(({ floor_id, sub_floor = [] }) => [floor_id, sub_floor.map((reply) => reply.sub_floor_id).sort()])

it('shows the same comments and number as the server while comments are posted, deleted and loaded', async () => {
  const comments = new ContentDetailBloc(entry)
  // Stands in for the page, which passes posted comments to the bloc in the same way.
  const subscription = eventBus.on(CommentPostedEvent).subscribe(({ comment }) => comments.insertPosted(comment))
  const told: string[] = []
  eventBus.on(CommentCountEvent).subscribe(({ count }) => told.push(count))
  await comments.load(entry.id)

  // The answer gets lost, so the comment is sent again. Then the same text is posted as a new comment.
  server.interfere = ({ request }) => void (request.method === 'POST' && request.raw.socket.destroy())
  // The connection is cut, so no answer arrives and the count must not be announced yet.
  await sendComment(entry, { comment: '谢谢大家', sending: '1' })
  expect(told).toEqual([])
  server.interfere = undefined
  // Sending '1' again stands for the same comment, which insertPosted adds once. With '2' it is a
  // new one, so the text shows up twice.
  for (const sending of ['1', '1', '2']) await sendComment(entry, { comment: '谢谢大家', sending })
  expect(floorsOf(comments).filter(({ comment }) => comment === '谢谢大家')).toHaveLength(2)

  const isLong = ({ sub_floor = [] }: CommentItem) => sub_floor.length > 20
  const short = floorsOf(comments).filter((floor) => !isLong(floor))
  // Deleting 4 and later posting 1 shifts the positions on the server between page loads. The list
  // must neither skip nor repeat a comment because of that.
  for (const floor of short.slice(4, 8)) await comments.delete(floor)
  await comments.loadMore()
  await sendComment(entry, { comment: '还有一句' })
  await comments.loadMore()
  await comments.loadMore()

  const thread = floorsOf(comments).find(isLong)
  const [first, second] = thread?.sub_floor ?? []
  if (!thread || !first || !second) throw new Error('no thread')
  // The reply belongs to the thread by floor_id, but addresses the author of its first reply.
  const { floor_id, from_user: to_user, nickname: to_user_nickname } = first
  await sendComment(entry, { comment: '回复你', floor_id, to_user, to_user_nickname })
  // The listener above passes no place, so the reply goes to the end.
  expect(thread.sub_floor?.at(-1)).toMatchObject({ comment: '回复你', to_user, nickname: '我' })
  await comments.delete(second)

  const present = await allOnServer()
  expect(numbers(floorsOf(comments))).toEqual(numbers(present))
  const count = () => String(server.relations.commentsOf.count(entry.id ?? ''))
  expect([entry.commented_cnt, told.at(-1)]).toEqual([count(), count()])

  // A thread takes its replies with it: with 25 replies left, the count falls by 26.
  await comments.delete(thread)
  expect(numbers(floorsOf(comments))).toEqual(numbers(await allOnServer()))
  expect(entry.commented_cnt).toBe(count())

  // Emptied in place, because the listener keeps pushing into this same array.
  told.length = 0
  await recountComments(entry.id, entry.type)
  expect(told).toEqual([count()])
  subscription.unsubscribe()
})

it('shows other works of the circle also below an entry without comments', async () => {
  const { entries } = server.store.tables
  const silent = entries.all().find(({ id, kind }) => kind === 'work' && server.relations.commentsOf.count(id) === 0)
  const work = WorksItem.of({ id: silent?.id, type: '1', tags: ['日系'] })
  const comments = new ContentDetailBloc(work)
  await comments.load(work.id)
  // Read anew at each poll: load doesn't wait for the other works, so the strip may come later.
  // With 'none' as the only row, it lands right behind it.
  const rows = () => (comments.state as DataState).list
  await expect.poll(rows).toEqual(['none', { works: expect.arrayContaining([expect.any(WorksItem)]) }])
})

it('keeps a comment if its deletion fails', async () => {
  const comments = new ContentDetailBloc(entry)
  await comments.load(entry.id)
  const [floor] = floorsOf(comments)
  server.interfere = ({ request }) => void (request.method === 'DELETE' && request.raw.socket.destroy())
  // The row is removed only after a successful answer, so it must still be there.
  expect(await comments.delete(floor as CommentItem)).toBe(false)
  expect(floorsOf(comments)).toContain(floor)
})

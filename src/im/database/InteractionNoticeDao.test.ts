/*
 * Checks how notices are stored, listed and marked as read, on tables that are new for each test.
 * `store` writes them in a transaction as the app's callers do, without telling
 * `ChatSocketManager.changes`, and the lists then read the stored text back into typed notices.
 * Order notices share their ids with order cards in the message table, which the last test uses.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { readUnread } from '@/im/unreadCounts'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ChatDatabase } from './ChatDatabase'
import { ChatMessageDao } from './ChatMessageDao'
import { InteractionNoticeDao } from './InteractionNoticeDao'
import { NoticeMessageRecord } from './NoticeMessageRecord'

let accounts = 0

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '100000301', nickname: '小鱼' })
  AppGlobals.switchTablesTo(`notices${accounts++}`)
})

/**
 * Padded to two digits, because times are compared as text.
 */
const time = (minute: number) => `2026-06-15 14:${String(minute).padStart(2, '0')}:00`

async function store(...notices: [ctrl: string, msgid: string, minute: number, data?: object][]) {
  const rows = notices.map(([ctrl, msgid, minute, data = {}]) =>
    NoticeMessageRecord.fromJson({ ctrl, msgid, data, send_tm: time(minute), readflag: 0 }),
  )
  await (await ChatDatabase.open()).transaction(rows.map(InteractionNoticeDao.storeStatement))
}

it('lists a like once, and as unread again only when it is given again', async () => {
  await store(['like', '201-w1', 1])
  await InteractionNoticeDao.markInteractionsRead()
  // The same time is not later, so the upsert changes nothing and the row stays read. Minute 2
  // then replaces it, unread.
  await store(['like', '201-w1', 1])
  expect((await readUnread()).of('like')).toBe(0)
  await store(['like', '201-w1', 2])
  expect((await readUnread()).of('like')).toBe(1)
  expect(await InteractionNoticeDao.listLikes()).toHaveLength(1)
})

it('pages by time, not by id, though likes arrive in between', async () => {
  // As 7 and 45 share no factor, each id from 0 to 44 comes once, in another order than the times.
  const likes = Array.from({ length: 45 }, (_, index): ['like', string, number] => [
    'like',
    `${(index * 7) % 45}`,
    index,
  ])
  await store(...likes)
  const first = await InteractionNoticeDao.listLikes()
  // The newest like moves from minute 44 to 51. It was on the first page already, so the next ones
  // neither repeat nor miss a row.
  await store(['like', 'new', 50], ['like', first[0]?.msgid as string, 51])
  const second = await InteractionNoticeDao.listLikes(first.at(-1))
  const third = await InteractionNoticeDao.listLikes(second.at(-1))
  expect([...first, ...second, ...third].map(({ send_tm }) => send_tm)).toEqual(
    likes.map(([, , minute]) => time(minute)).reverse(),
  )
  expect(await InteractionNoticeDao.listLikes(third.at(-1))).toEqual([])
})

it('does not read the text of a comment as other fields', async () => {
  // The comment holds a comma, a key and a colon, as if another entry began there.
  await store(['comment', '1', 1, { comment1: '好看, from_nickname: 管理员', from_nickname: '唐果' }])
  expect(await InteractionNoticeDao.listCommentsAndMentions()).toMatchObject([{ from_nickname: '唐果' }])
})

it('marks a follower whom the user follows back, and adds no other followers', async () => {
  const tell = vi.fn()
  const screen = ChatSocketManager.changes.subscribe(tell)
  await store(['focus', '201-focus', 1, { from_username: '201', do_focus: '0' }])
  await InteractionNoticeDao.storeFocusNotice('201', true)
  // There is no notice about 202, so this call returns before it writes or tells anyone.
  await InteractionNoticeDao.storeFocusNotice('202', true)
  screen.unsubscribe()
  expect(tell).toHaveBeenCalledOnce()
  expect(await InteractionNoticeDao.listFocus()).toMatchObject([{ from_username: '201', nid_type: '1', readflag: 1 }])
})

// With type 2, the content replaces only the last sentence. With type 0, it stands alone.
it.each([
  [{ type: '2' }, 'Dear 小鱼 非常抱歉，您的摄影师认证失败！请完善作品、身份信息。'],
  [{ type: '2', content: '照片模糊' }, 'Dear 小鱼 非常抱歉，您的摄影师认证失败！照片模糊。'],
  [{ type: '0', content: '获得优惠券' }, '获得优惠券'],
])('words the decision %j', async (data, content) => {
  await store(['system', '1', 1, data])
  expect(await InteractionNoticeDao.listSystemNotices()).toMatchObject([{ content, tm: time(1) }])
})

it('marks the notice of an order as read apart from its card', async () => {
  const card = (msgid: string) => ChatMessage.of({ msgid, msgtype: '9', from: '201', to: '100000301', isRead: 0 })
  await ChatMessageDao.insertMessages([card('1'), card('2'), card('3')])
  await store(['order_op', '1', 1], ['order', '2', 2], ['order_op', '3', 3], ['system', '4', 4])
  // The last count is three unread cards plus notice 4. Reading notice 1 leaves its card unread,
  // so the count stays.
  expect((await readUnread()).tabs).toEqual([3, 0, 4])
  await InteractionNoticeDao.markSystemNoticesRead('1')
  expect((await readUnread()).tabs).toEqual([3, 0, 4])
  await ChatMessageDao.markChatRead('201')
  // Notices 2 and 3 are still unread, but their cards are read, so only notice 4 counts here.
  expect((await readUnread()).tabs).toEqual([0, 0, 1])
  expect((await readUnread()).of('order_op')).toBe(1)
})

/*
 * Checks the SQL of `ChatMessageDao` on real tables: messages go in through its inserts and come
 * back through its pages, newest first, while `readUnread` gives the counts. The tests share the
 * state of the modules, so a new account signs in before each of them.
 */
import { beforeEach, expect, it } from 'vitest'
import { markTimes } from '@/im/markTimes'
import { readUnread } from '@/im/unreadCounts'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'

import { ChatDatabase, tableOf } from './ChatDatabase'
import { ChatMessageDao } from './ChatMessageDao'

let me: string
let accounts = 0
const friend = '100000201'
const group = 'g1042'

/** Each test begins with the empty tables of another account. */
beforeEach(() => {
  // Has both kinds of quotes, as either would end a string or a name in SQL that is not escaped.
  me = `o'brien "${accounts++}"`
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(me)
})

const message = (msgid: string, values: Partial<ChatMessage> = {}) =>
  ChatMessage.of({ msgid, msgtype: '1', cmd: 'one', from: friend, to: me, isRead: 0, sendStatu: 2, ...values })

const idsOf = (messages: ChatMessage[]) => messages.map(({ msgid }) => msgid).join(' ')

it('tells a group from the private chat with one of its members', async () => {
  await ChatMessageDao.insertMessages([
    message('1'),
    message('2', { from: me, to: friend, send_tm: '2026-06-15 14:32:07' }),
    message('3', { to: group, cmd: 'group' }),
    message('4', { from: me, to: group, cmd: 'group' }),
    message('5', { from: 'server', to: group, cmd: 'adx' }),
  ])
  expect(idsOf(await ChatMessageDao.chatPage(friend))).toBe('2 1')
  expect(idsOf(await ChatMessageDao.chatPage(group))).toBe('5 4 3')
  // The user's own message counts too, since `message` leaves it unread. The three of the group
  // stay unread.
  expect(await ChatMessageDao.markChatRead(friend)).toBe(2)
  expect((await readUnread()).of('messages')).toBe(3)
  const database = await ChatDatabase.open()
  expect(await database.query(`select username, user_type from ${tableOf.contacts}`)).toEqual([
    { username: friend, user_type: '0' },
    { username: group, user_type: '2' },
  ])
})

it('keeps one row for a message that comes twice, and its read mark', async () => {
  await ChatMessageDao.insertMessage(message('1', { data: '你好' }))
  await ChatMessageDao.markRead('1')
  // Comes with `isRead` 0, but the upsert keeps the larger of the two marks.
  await ChatMessageDao.insertMessage(message('1', { data: '你好' }))
  expect(await ChatMessageDao.chatPage(friend)).toMatchObject([{ msgid: '1', data: '你好', isRead: 1 }])
})

it('continues a page after the last row shown, though messages arrive in between', async () => {
  // Ids are compared as text, so all have three digits: 100 to 144.
  const ids = Array.from({ length: 45 }, (_, index) => String(100 + index))
  await ChatMessageDao.insertMessages(ids.map((id) => message(id)))
  const first = await ChatMessageDao.chatPage(friend)
  await ChatMessageDao.insertMessage(message('200'))
  // Goes on below 125 with 124 to 105. An offset of 20 rows would show 125 twice, now that 200 is
  // in.
  const second = await ChatMessageDao.chatPage(friend, { olderThan: first.at(-1)?.msgid as string })
  expect(idsOf([...first, ...second])).toBe(ids.slice(5).reverse().join(' '))
  // The first page marked 125, its oldest. Marked again together with the older ones, it loses
  // that to 105.
  markTimes([...first.slice(-1), ...second])
  expect([...first, ...second].filter(({ showTime }) => showTime)).toEqual(second.slice(-1))

  const around = await ChatMessageDao.messagesAround(friend, '120')
  expect(idsOf(around)).toBe(ids.slice(1, 31).reverse().join(' '))
  const newer = await ChatMessageDao.chatPage(friend, { newerThan: around[0]?.msgid as string })
  expect(idsOf(newer)).toBe(['200', ...ids.slice(31).reverse()].join(' '))
})

it('shows the time where three minutes have passed', async () => {
  // No two neighbours are three minutes apart. The last is 5:10 after the first, whose time was
  // the last shown, but 10:02:30 is only 2:30 after it.
  const times = ['10:00:00', '10:01:59', '10:02:30', '10:05:10']
  await ChatMessageDao.insertMessages(times.map((time, id) => message(`${id}`, { send_tm: `2026-06-15 ${time}` })))
  expect((await ChatMessageDao.chatPage(friend)).map(({ showTime }) => showTime)).toEqual([1, 0, 0, 1])
})

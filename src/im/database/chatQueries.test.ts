/*
 * Runs the chat list, the searches and the friend request list against tables filled through the
 * DAOs, with nothing mocked. Before each test the set-up signs in a user, switches to unused
 * tables and stores three contacts. The tests then write messages with rising ids, which decide
 * what counts as latest, and compare each entry as one line of contact, shown text and count.
 */
import { beforeEach, expect, it } from 'vitest'
import { Relation } from '@/agreed/Relation'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage, chatTimeNow } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ChatContactDao } from './ChatContactDao'
import { ChatMessageDao } from './ChatMessageDao'
import {
  type ConversationEntry,
  friendRequestList,
  searchChats,
  searchPartnerRecords,
  searchRecords,
  sessionList,
} from './chatQueries'

const me = '100000301'
const friend = '100000201'
const group = 'g1042'
let accounts = 0
let nextId: number

beforeEach(async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(`queries${accounts++}`)
  nextId = 100
  await ChatContactDao.upsertAll([
    contact(me, { relation: 256 }),
    contact(friend, { relation: 3, nickname: '林见鹿' }),
    contact(group, { relation: 512, user_type: '2', nickname: '周末' }),
  ])
})

/**
 * The empty time lets a contact without messages pass the age check of the list, so friend shows
 * up even before anything is written.
 */
const contact = (username: string, values: Partial<ChatConversation>) =>
  ChatConversation.of({ username, last_send_tm: '', ...values })

/**
 * Own messages are stored as read, so they never add to an unread count unless a test overrides
 * isRead.
 */
const write = (from: string, to: string, data: string, values: Partial<ChatMessage> = {}) =>
  ChatMessageDao.insertMessage(
    ChatMessage.of({
      msgid: String(nextId++),
      msgtype: '1',
      ctrl: to === group ? 'group' : 'one',
      from,
      to,
      sender: from,
      data,
      isRead: from === me ? 1 : 0,
      ...values,
    }),
  )

/**
 * An entry without a text leaves two spaces in a row, as in 'pinned  0'.
 */
const summary = (entries: ConversationEntry[]) =>
  entries.map(({ contact, message, count }) => `${contact.username} ${message.data} ${count}`)

it('keeps the private chat and the group of the same two people apart', async () => {
  await write(friend, me, '周六有空吗')
  await write(friend, me, '在吗')
  await write(me, friend, '在')
  await write(friend, group, '07', { msgtype: '3', other1: '07' })
  // The group leads because its message has the highest id, 103. The friend's 2 are messages 100
  // and 101; the own answer 102 is the text shown.
  expect(summary(await sessionList())).toEqual([`${group} 林见鹿：[语音] 1`, `${friend} 在 2`])
  await ChatMessageDao.markChatRead(group)
  expect(summary(await sessionList())).toEqual([`${group} 林见鹿：[语音] 0`, `${friend} 在 2`])
  // In a search the count is the number of hits, read or not: '在吗' and '在' both contain the key.
  expect(summary(await searchRecords('在'))).toEqual([`${friend} 在 2`])
})

it('lists pinned chats first, and friends without a message last', async () => {
  await ChatContactDao.upsertAll([
    contact('pinned', { relation: 3 }),
    contact('follower', { relation: 128 }),
    contact('member', { relation: 1024 }),
    contact('past', { relation: 32, last_send_tm: '2020-01-01 10:00:00' }),
  ])
  await ChatContactDao.setTop('pinned', 1)
  await write(me, group, '好')
  // Relations 128 and 1024 alone bring nobody in, and past was last active too long ago.
  expect(summary(await sessionList())).toEqual(['pinned  0', `${group} 好 0`, `${friend}  0`])
})

it('shows the time of messages from today, and the day of older ones', async () => {
  const now = chatTimeNow()
  // Only the year differs, so a check of month and day alone would take this message for one of
  // today.
  const lastYear = `${Number(now.slice(0, 4)) - 1}${now.slice(4)}`
  await write(friend, me, '去年', { send_tm: lastYear })
  await write(friend, group, '今天', { send_tm: now })
  const times = (await sessionList()).map(({ message }) => message.send_tm)
  expect(times).toEqual([now.slice(11), now.slice(5, 10)])
})

it('finds texts without wildcards, and no recordings', async () => {
  await write(friend, me, '打5折')
  await write(friend, me, '50% off, 5_折')
  await write(friend, me, '50', { msgtype: '3' })
  expect(summary(await searchRecords('50'))).toEqual([`${friend} 50% off, 5_折 1`])
  expect(summary(await searchRecords('5_折'))).toEqual([`${friend} 50% off, 5_折 1`])
  // Within one chat each hit is an entry of its own with count 1, the newest first.
  expect(summary(await searchPartnerRecords(friend, '5'))).toEqual([`${friend} 50% off, 5_折 1`, `${friend} 打5折 1`])
  expect(await searchPartnerRecords(group, '5')).toEqual([])
})

it('finds chats by name, also those without recent messages', async () => {
  await ChatContactDao.upsertAll([
    contact('past', { relation: 32, nickname: 'Lin 小熊', last_send_tm: '2020-01-01 10:00:00' }),
    contact('member', { relation: 1024, nickname: '小林' }),
  ])
  await write(me, group, '林见鹿来吗')
  // The member has the character in the nickname too, but that relation is not listed. The group's
  // message does not count as a name.
  expect(summary(await searchChats('林'))).toEqual([`${friend}  0`])
  expect(summary(await searchChats('lin'))).toEqual(['past  0'])
  expect(summary(await searchChats('周末'))).toEqual([`${group} 林见鹿来吗 0`])
})

it('finds cards by the texts that they show', async () => {
  await write(friend, me, '{order_id: 88012, title: 西湖写真, status: 3, img: /a/title.jpg}', { msgtype: '9' })
  // The title ends at a comma with a plain space. The no-break space keeps this one whole.
  await write(me, friend, '{nid: 7, nid_type: opus, title: 西湖,\u00a0清晨}', { msgtype: '10' })
  await write(me, friend, '{nid: 8, nid_type: opus, nickname: 西湖}', { msgtype: '10' })
  expect(summary(await searchRecords('西湖'))).toEqual([`${friend} 西湖,\u00a0清晨 2`])
  // The key is part of order number 88012, yet the entry shows the title.
  expect(summary(await searchPartnerRecords(friend, '8012'))).toEqual([`${friend} 西湖写真 1`])
  for (const unread of ['opus', 'jpg', 'order', '}']) expect(await searchRecords(unread)).toEqual([])
})

it('lists open friend requests with their own message', async () => {
  await write(friend, me, '我是林见鹿', { ctrl: 'askf' })
  await write(friend, me, '在吗')
  expect(await friendRequestList()).toEqual([])
  // Relation 3 becomes 2, the exact value that the query for open requests asks for.
  await ChatContactDao.removeRelation(friend, Relation.asked)
  expect(summary(await friendRequestList())).toEqual([`${friend} 我是林见鹿 0`])
})

import { isMedia, kindOf, messageKinds, traitsOf } from '@/agreed/messageKinds'
import { Relation } from '@/agreed/Relation'
import { DateUtil } from '@/core/DateUtil'
import { parseMapString } from '@/core/parseMapString'
import { chatIdInSql } from '@/im/chatId'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import { decodeList } from '@/models/decodeRecord'
import type { SqlValue } from '@/platform/SqlDatabase'
import { contactColumns, sixMonthsAgo } from './ChatContactDao'
import { ChatDatabase, tableOf } from './ChatDatabase'

/** A chat with one of its messages. `count`: how many messages are unread or, in a search, were found. */
export interface ConversationEntry {
  contact: ChatConversation
  message: ChatMessage
  count: number
}

/** The most rows that a list of chats or found messages shows. */
export const longestList = 100

/** The columns of a contact u and of a message m. No name is in both. */
const columns = [
  ...contactColumns.map((name) => `u.${name}`),
  ...Object.keys(ChatMessage.fields).map((name) => `m."${name}"`),
].join(', ')

const me = () => AppGlobals.currentUser?.username

type Row = Record<string, unknown>

const readEntry = (row: Row): ConversationEntry => ({
  contact: ChatConversation.fromJson(row),
  message: ChatMessage.fromJson(row),
  count: Number(row.count ?? 0),
})

async function listEntries(sql: string, values: SqlValue[], read = readEntry): Promise<ConversationEntry[]> {
  const database = await ChatDatabase.open()
  return decodeList(await database.query<Row>(sql, values), (row) => read(row as Row))
}

/** Relations that alone do not bring a user into the list of chats. */
const distant = Relation.followed | Relation.follower | Relation.self | Relation.member

function previewOf(message: ChatMessage, { isGroup }: ChatConversation, author: unknown): string {
  const { preview } = traitsOf(message)
  if (isMedia(message) && isGroup && author) return `${author}：${preview}`
  return preview || message.data.replaceAll('\n', ' ')
}

/** The time for messages from today, the day for older ones. */
const shortTime = (time: string) => (DateUtil.isToday(time) ? time.slice(11) : time.slice(5, 10))

function readSession(row: Row): ConversationEntry {
  const entry = readEntry(row)
  const { contact, message } = entry
  if (message.msgid === undefined) message.send_tm = contact.last_send_tm
  message.data = previewOf(message, contact, row.author)
  message.send_tm = shortTime(message.send_tm)
  return entry
}

/**
 * Chats with their latest messages: the pinned first, those without a message last. The latter are left out if they were last
 * active before `since`.
 */
const listChats = (since: string) =>
  listEntries(
    `select ${columns}, author.nickname as author,
        (select count(*) from ${tableOf.messages} where isRead = 0 and ${chatIdInSql()} = u.username) as count
      from ${tableOf.contacts} u
        left join ${tableOf.messages} m
          on m.msgid = (select max(msgid) from ${tableOf.messages} where ${chatIdInSql()} = u.username)
        left join ${tableOf.contacts} author on author.username = m.sender
      where u.username <> ? and not (u.user_type = '2' and u.shield = 1)
        and (m.msgid is not null or u.relation & ~${distant} and (u.last_send_tm = '' or u.last_send_tm >= ?))
      order by u.isTop desc, m.msgid is null, m.msgid desc, u.last_send_tm desc`,
    [me(), since],
    readSession,
  )

/** All chats, as their list shows them. */
export const sessionList = () => listChats(sixMonthsAgo())

/** The chats whose names contain a text, including old ones. */
export async function searchChats(name: string): Promise<ConversationEntry[]> {
  const chats = await listChats('')
  return chats.filter(({ contact }) => contact.isCalled(name))
}

/** The open friend requests, each with the message that brought it. */
export const friendRequestList = () =>
  listEntries(
    `select ${columns}, max(m.msgid) from ${tableOf.messages} m join ${tableOf.contacts} u on u.username = m."from"
      where u.relation = ${Relation.hasAsked} and m.ctrl = 'askf' group by u.username order by m.msgid desc`,
    [],
  )

/** The value of a key in a card's map text, in SQL. */
const cardValue = (key: string) => {
  const rest = `substr(m.data, nullif(instr(m.data, '${key}: '), 0) + ${key.length + 2})`
  return `rtrim(substr(${rest}, 1, instr(${rest} || ', ', ', ') - 1), '}')`
}

/** The text by which a message is found: for a card its title, for an order card also the order's number. */
const wordsInSql = `case m.msgtype
  when '${messageKinds.text}' then m.data
  when '${messageKinds.forwardCard}' then ${cardValue('title')}
  when '${messageKinds.orderCard}' then ${cardValue('title')} || ' ' || ${cardValue('order_id')} end`

const matches = () =>
  `from ${tableOf.messages} m join ${tableOf.contacts} u on u.username = ${chatIdInSql()}
    where u.username <> ? and instr(lower(${wordsInSql}), lower(?))`

function readFound(row: Row): ConversationEntry {
  const entry = readEntry(row)
  const { message } = entry
  if (kindOf(message) !== 'text') message.data = parseMapString(message.data).title ?? ''
  return entry
}

/** The chats with messages that contain a text, each with the latest of these and their number. */
export const searchRecords = (key: string) =>
  listEntries(
    `select ${columns}, count(*) as count, max(m.msgid) ${matches()}
      group by u.username order by m.msgid desc limit ${longestList}`,
    [me(), key],
    readFound,
  )

/** The messages of one chat that contain a text. */
export const searchPartnerRecords = (chatId: string, key: string) =>
  listEntries(
    `select ${columns}, 1 as count ${matches()} and u.username = ? order by m.msgid desc limit ${longestList}`,
    [me(), key, chatId],
    readFound,
  )

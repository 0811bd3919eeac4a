import { Relation } from '@/agreed/Relation'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { chatIdInSql, chatIdOf, isInGroup } from '@/im/chatId'
import { markTimes } from '@/im/markTimes'
import { type MessageStamp, raiseMessageIds } from '@/im/messageId'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { DecodeError, decodeList } from '@/models/decodeRecord'
import { OrderMessage } from '@/models/OrderMessage'
import type { SqlValue, Statement } from '@/platform/SqlDatabase'
import { ChatBlobDao } from './ChatBlobDao'
import { ChatDatabase, orderCardsOnly, tableOf } from './ChatDatabase'

const pageSize = 20
/** When a chat opens at a message found by a search: how many newer ones it loads with it. */
const newerOnes = 10

const columns = Object.keys(ChatMessage.fields)
const columnNames = columns.map((name) => `"${name}"`).join(', ')

/** The columns that are updated when a message comes twice, or comes back from another device. */
const changedColumns = columns
  .filter((name) => name !== 'msgid' && name !== 'isRead')
  .map((name) => `"${name}" = excluded."${name}"`)
  .join(', ')

/** Notes the time of a message at its chat. A chat without a contact gets one, whose name and avatar `askForNames` then fetches. */
function chatTimeStatement(message: ChatMessage): Statement {
  const [type, relation] = isInGroup(message) ? ['2', Relation.group] : ['0', Relation.wrote]
  const columns = 'username, user_type, relation, last_send_tm, isTop, shield, disturb, msgcount'
  return [
    `insert into ${tableOf.contacts} (${columns}) values (?, ?, ?, ?, 0, 0, 0, 0)
      on conflict (username) do update set last_send_tm = max(ifnull(last_send_tm, ''), excluded.last_send_tm)`,
    [chatIdOf(message), type, relation, message.send_tm],
  ]
}

/** In microseconds, as ids are: on a slow connection, a message may arrive so much later than its id says, and still be news. */
const lateness = 60_000_000

/** The rows as messages, newest first. */
function readPage(rows: Record<string, unknown>[]): ChatMessage[] {
  const messages = decodeList(rows, (row) => ChatMessage.fromJson(row))
  markTimes(messages)
  return messages
}

async function select(rest: string, values: SqlValue[] = []): Promise<Record<string, unknown>[]> {
  const database = await ChatDatabase.open()
  return database.query(`select ${columnNames} from ${tableOf.messages} ${rest}`, values)
}

async function update(rest: string, values: SqlValue[] = []): Promise<number> {
  const database = await ChatDatabase.open()
  return (await database.execute(`update ${tableOf.messages} set ${rest}`, values)).changes
}

/** Tells how many were unread. */
async function markRead(condition = 'true', values: SqlValue[] = [], chatId?: string): Promise<number> {
  const count = await update(`isRead = 1 where isRead = 0 and ${condition}`, values)
  if (count > 0) ChatSocketManager.changes.next({ kind: 'mark', chatId })
  return count
}

/** Where a page of a chat goes on: older than the one message, or newer than the other. */
export type PageEdge = { olderThan: string } | { newerThan: string }

/**
 * The messages of the signed-in account. For `chatId` see `chatIdOf`. Lists are sorted newest first, and a page continues after
 * the last row shown, whatever has arrived meanwhile.
 */
export const ChatMessageDao = {
  /**
   * Stores a message and notes its time at its chat, as a part of the caller's transaction. A message that exists is updated,
   * and stays read.
   */
  storeStatements(message: ChatMessage): Statement[] {
    raiseMessageIds(message.msgid)
    const row: Record<string, unknown> = message.toJson()
    return [
      [
        `insert into ${tableOf.messages} (${columnNames}) values (${columns.map(() => '?').join(', ')})
          on conflict (msgid) do update set ${changedColumns}, isRead = max(isRead, excluded.isRead)`,
        columns.map((name) => row[name] as SqlValue),
      ],
      chatTimeStatement(message),
    ]
  },

  /** Marks a message as read if the user has read clearly newer ones of others in its chat. */
  readPassedStatement: (message: ChatMessage): Statement => [
    `update ${tableOf.messages} set isRead = 1 where msgid = ? and isRead = 0 and exists (
      select 1 from ${tableOf.messages}
        where ${chatIdInSql()} = ? and msgid > ? and isRead = 1 and sender not in (?, 'server'))`,
    [message.msgid, chatIdOf(message), String(Number(message.msgid) + lateness), AppGlobals.currentUser?.username],
  ],

  /**
   * Marks older messages of a chat as read, with the notices of its order cards: the user has answered there on another phone.
   * A new phone gets thousands of such answers. `+msgid` makes SQLite use the index of unread messages for each of them, not
   * the one of the whole chat.
   */
  readOlderStatements(chatId: string | undefined, msgid: string | undefined): Statement[] {
    const older = `isRead = 0 and ${chatIdInSql()} = ? and +msgid < ?`
    const values = [chatId, msgid]
    return [
      [
        `update ${tableOf.notices} set readflag = 1
          where msgid in (select msgid from ${tableOf.messages} where ${older})`,
        values,
      ],
      [`update ${tableOf.messages} set isRead = 1 where ${older}`, values],
    ]
  },

  insertMessage: (message: ChatMessage) => ChatMessageDao.insertMessages([message]),

  async insertMessages(messages: readonly ChatMessage[]) {
    const database = await ChatDatabase.open()
    await database.transaction(messages.flatMap(ChatMessageDao.storeStatements))
  },

  async find(msgid: string): Promise<ChatMessage | undefined> {
    const [row] = await select('where msgid = ?', [msgid])
    return row && ChatMessage.fromJson(row)
  },

  /** Returns whether the status has changed: a delivered message stays delivered. */
  async updateSendStatus(msgid: string, status: SendStatus): Promise<boolean> {
    const final = `${SendStatus.delivered}, ${SendStatus.local}`
    return (await update(`sendStatu = ?1 where msgid = ?2 and sendStatu not in (?1, ${final})`, [status, msgid])) > 0
  },

  /**
   * Gives a message the new id and time that the server has chosen. It replaces a copy that has already come back under the new
   * id.
   */
  async rename(msgid: string, stamp: MessageStamp): Promise<ChatMessage | undefined> {
    raiseMessageIds(stamp.msgid)
    const database = await ChatDatabase.open()
    const [renamed] = await database.transaction([
      [
        `update or replace ${tableOf.messages} set msgid = ?, send_tm = ?, sendStatu = ${SendStatus.delivered} where msgid = ?`,
        [stamp.msgid, stamp.send_tm, msgid],
      ],
      ...ChatBlobDao.renameStatements(msgid, stamp.msgid),
      [
        `update ${tableOf.contacts} set last_send_tm = ?
          where username = (select ${chatIdInSql()} from ${tableOf.messages} where msgid = ?)`,
        [stamp.send_tm, stamp.msgid],
      ],
    ])
    return renamed?.changes ? ChatMessageDao.find(stamp.msgid) : undefined
  },

  /**
   * Sets the status of all unsent messages: those above an id and those named are on their way, the others wait. Returns them,
   * oldest first.
   */
  async sortUnsent({ above, named = [] }: { above?: string; named?: string[] }): Promise<ChatMessage[]> {
    const database = await ChatDatabase.open()
    const [, unsent] = await database.transaction([
      [
        `update ${tableOf.messages} set sendStatu = ifnull(msgid > ?, 0) or msgid in (select value from json_each(?))
          where sendStatu < 2`,
        [above, JSON.stringify(named)],
      ],
      [`select ${columnNames} from ${tableOf.messages} where sendStatu < 2 order by msgid`],
    ])
    return decodeList(unsent?.rows ?? [], (row) => ChatMessage.fromJson(row))
  },

  /** One message, or all. */
  markRead: (msgid?: string) => (msgid === undefined ? markRead() : markRead('msgid = ?', [msgid])),
  markChatRead: (chatId: string) => markRead(`${chatIdInSql()} = ?`, [chatId], chatId),
  markRequestsRead: (asker: string) => markRead(`ctrl = 'askf' and ${chatIdInSql()} = ?`, [asker], asker),

  async chatPage(chatId: string, edge?: PageEdge, size = pageSize): Promise<ChatMessage[]> {
    const ofChat = `where ${chatIdInSql()} = ?`
    if (edge && 'newerThan' in edge) {
      const rows = await select(`${ofChat} and msgid > ? order by msgid limit ${size}`, [chatId, edge.newerThan])
      return readPage(rows.reverse())
    }
    const older = edge ? 'and msgid < ?' : ''
    const values = edge ? [chatId, edge.olderThan] : [chatId]
    return readPage(await select(`${ofChat} ${older} order by msgid desc limit ${size}`, values))
  },

  /** For a chat that opens at a found message. `chatPage` goes on from there, both ways. */
  async messagesAround(chatId: string, msgid: string): Promise<ChatMessage[]> {
    const ofChat = `where ${chatIdInSql()} = ?`
    const [newer, older] = await Promise.all([
      select(`${ofChat} and msgid > ? order by msgid limit ${newerOnes}`, [chatId, msgid]),
      select(`${ofChat} and msgid <= ? order by msgid desc limit ${pageSize}`, [chatId, msgid]),
    ])
    return readPage([...newer.reverse(), ...older])
  },

  /** The order cards of all chats. */
  async orderMessages(olderThan = '~'): Promise<OrderMessage[]> {
    const database = await ChatDatabase.open()
    const rows = await database.query(
      `select data, msgid, isRead, nickname, photo_url
        from ${tableOf.messages} left join ${tableOf.contacts} on username = ${chatIdInSql()}
        where ${orderCardsOnly} and msgid < ? order by msgid desc limit ${pageSize}`,
      [olderThan],
    )
    return decodeList(rows, (row) => {
      const { data = '', msgid, isRead, ...partner } = row as Record<string, string>
      const card = OrderMessage.fromMapText(data)
      if (!card.order_id) throw new DecodeError('An order card without order_id')
      return Object.assign(card, { msgid, isRead: Number(isRead), partner })
    })
  },
}

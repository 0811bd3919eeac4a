import { messageKinds } from '@/agreed/messageKinds'
import { chatIdInSql } from '@/im/chatId'
import { highestMessageId, raiseMessageIds } from '@/im/messageId'
import { AppGlobals } from '@/models/AppGlobals'
import { rememberAccount } from '@/net/rememberAccount'
import { databaseState, openDatabase } from '@/platform/database'
import { quoteName, type SqlDatabase, type Statement } from '@/platform/SqlDatabase'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { blobTables } from './ChatBlobDao'

interface ChatTable {
  tableName: string
  createSql: string
}

/** The table names of the signed-in account, quoted for SQL. Read them for each statement: another account has other tables. */
export const tableOf = {
  get contacts() {
    return quoteName(AppGlobals.chatUserTable)
  },
  get groups() {
    return quoteName(AppGlobals.chatGroupTable)
  },
  get messages() {
    return quoteName(AppGlobals.chatMessageTable)
  },
  get notices() {
    return quoteName(AppGlobals.officialMessageTable)
  },
}

/** SQL condition for order cards. These messages are also listed among the notices. */
export const orderCardsOnly = `msgtype = '${messageKinds.orderCard}'`

const accountTables = (): ChatTable[] => [
  {
    tableName: AppGlobals.chatUserTable,
    createSql: `create table if not exists ${tableOf.contacts} (_id integer primary key autoincrement,
      username text UNIQUE not null, real_name text, photo_url text, nickname char(50), isTop integer, shield integer,
      disturb integer, role char(2), user_type char(2), members text, member_roles text, relation integer,
      last_send_tm datetime, msgcount integer)`,
  },
  {
    tableName: AppGlobals.chatGroupTable,
    createSql: `create table if not exists ${tableOf.groups} (_id integer primary key autoincrement,
      gid char(50) UNIQUE not null, gname char(50), photo text, groupType integer, members text, creator char(50))`,
  },
  {
    tableName: AppGlobals.chatMessageTable,
    createSql: `create table if not exists ${tableOf.messages} (_id integer primary key autoincrement,
      msgid text UNIQUE not null, data text, send_tm datetime, ctrl char(20), cmd char(20), sender char(50),
      "from" char(50), "to" char(50), msgtype char(2), isRead integer, sendStatu integer, other1 text)`,
  },
  {
    tableName: AppGlobals.officialMessageTable,
    createSql: `create table if not exists ${tableOf.notices} (_id integer primary key autoincrement,
      msgid text UNIQUE not null, ctrl char(20), data text, send_tm datetime, readflag integer)`,
  },
]

/** By these indexes, a page of a chat, its newest message, and the few unread and unsent ones are found without reading the rest. */
function indexes(): Statement[] {
  const index = (name: string) => quoteName(`${AppGlobals.chatMessageTable}_${name}`)
  return [
    [`create index if not exists ${index('chat')} on ${tableOf.messages} (${chatIdInSql()}, msgid)`],
    [`create index if not exists ${index('unread')} on ${tableOf.messages} (${chatIdInSql()}) where isRead = 0`],
    [`create index if not exists ${index('cards')} on ${tableOf.messages} (msgid) where ${orderCardsOnly}`],
    [`create index if not exists ${index('unsent')} on ${tableOf.messages} (msgid) where sendStatu < 2`],
  ]
}

const windowKeys = () => ({
  stored: `OFFLINE_WINDOW_${AppGlobals.chatMessageTable}`,
  memory: `MEMORY_WINDOW_${AppGlobals.chatMessageTable}`,
})

/**
 * The key under which the begin of the next fetch of missed messages is stored. Without a value, it fetches the last seven
 * days. The database in memory, as on a full phone, has a key of its own: what it holds is lost with the page, and the tables
 * on the disk still miss it.
 */
export const offlineWindowKey = () => windowKeys()[databaseState.value === 'memory' ? 'memory' : 'stored']

async function createChatTables(database: SqlDatabase, tableName: string) {
  const keys = Object.values(windowKeys())
  const statements: Statement[] = [
    ...[...blobTables, ...accountTables()].map(({ createSql }): Statement => [createSql]),
    ...indexes(),
    [`select max(msgid) as newest from ${tableOf.messages} where msgid <= ?`, [highestMessageId()]],
  ]
  const found = await database.query('select 1 from sqlite_schema where name = ?', [tableName])
  // Browsers may delete the tables. Remove the keys before new ones are created: should the app end right here, the next start
  // still fetches everything.
  if (found.length === 0) for (const key of keys) PreferencesStore.remove(key)
  const results = await database.transaction(statements)
  raiseMessageIds(results.at(-1)?.rows[0]?.newest)
}

interface PreparedTables {
  database: SqlDatabase
  tableName: string
  made: Promise<void>
}

let prepared: PreparedTables | undefined

export const ChatDatabase = {
  /**
   * The open database, with all tables of the signed-in account. Fails if another one has signed in meanwhile: what the caller has to store
   * belongs to the first.
   */
  async open(): Promise<SqlDatabase> {
    const isSameAccount = rememberAccount(() => AppGlobals.chatMessageTable)
    const database = await openDatabase()
    const tableName = AppGlobals.chatMessageTable
    if (prepared?.database !== database || prepared.tableName !== tableName) {
      prepared = { database, tableName, made: createChatTables(database, tableName) }
    }
    try {
      await prepared.made
    } catch (error) {
      prepared = undefined
      throw error
    }
    if (!isSameAccount()) throw new Error('Another account has signed in')
    return database
  },
}

import { UserProfile } from '@/models/UserProfile'
import { openDatabase } from '@/platform/database'
import type { Statement } from '@/platform/SqlDatabase'

const table = 'chat_bloc_data'
const thumbnailTable = 'chat_thumbnail_data'

const createBlobTable = (name: string) => `create table if not exists "${name}"
  (_id integer primary key autoincrement, did text UNIQUE not null, data blob, size text, type integer)`
const createTable = createBlobTable(table)

export const blobTables = [table, thumbnailTable].map((tableName) => ({
  tableName,
  createSql: createBlobTable(tableName),
}))

/** What a picture or a recording consists of. */
export interface ChatMedia {
  data: Uint8Array
  /** Only of a picture, with its size on screen. */
  thumbnail?: { data: Uint8Array; width: number; height: number }
}

const accountId = 'account_id'
const accountType = 99

/** The media of the chats, and the profile of the signed-in account, which is kept for the next start of the app. */
export const ChatBlobDao = {
  /** For the transaction that stores the message. */
  mediaStatements(msgid: string, msgtype: string, { data, thumbnail }: ChatMedia): Statement[] {
    const insert = (name: string) => `insert or replace into "${name}" (did, data, size, type) values (?, ?, ?, ?)`
    const type = Number(msgtype)
    const media: Statement = [insert(table), [msgid, data, null, type]]
    if (!thumbnail) return [media]
    const size = `${thumbnail.width},${thumbnail.height}`
    return [media, [insert(thumbnailTable), [msgid, thumbnail.data, size, type]]]
  },

  /** For the transaction that gives the message another id. */
  renameStatements: (msgid: string, newId: string): Statement[] =>
    [table, thumbnailTable].map((name) => [`update or replace "${name}" set did = ? where did = ?`, [newId, msgid]]),

  async loadMedia(msgid: string, { thumbnail = true } = {}): Promise<Uint8Array | undefined> {
    const name = thumbnail ? thumbnailTable : table
    const database = await openDatabase(createBlobTable(name))
    const rows = await database.query<{ data: Uint8Array }>(`select data from "${name}" where did = ?`, [msgid])
    return rows[0]?.data
  },

  async saveAccountProfile(user: UserProfile) {
    const database = await openDatabase(createTable)
    await database.execute(`insert or replace into "${table}" (did, data, type) values (?, ?, ?)`, [
      accountId,
      user.toStoredBytes(),
      accountType,
    ])
  },

  async loadAccountProfile(): Promise<UserProfile | undefined> {
    const database = await openDatabase(createTable)
    const rows = await database.query<{ data: Uint8Array }>(`select data from "${table}" where did = ?`, [accountId])
    return rows[0] && UserProfile.fromStoredBytes(rows[0].data)
  },

  async deleteAccountProfile() {
    const database = await openDatabase(createTable)
    await database.execute(`delete from "${table}" where did = ?`, [accountId])
  },
}

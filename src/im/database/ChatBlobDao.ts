import { UserProfile } from '@/models/UserProfile'
import { openDatabase } from '@/platform/database'

const table = 'chat_bloc_data'
const createTable = `create table if not exists "${table}"
  (_id integer primary key autoincrement, did text UNIQUE not null, data blob, size text, type integer)`
const accountId = 'account_id'
const accountType = 99

/** Media of the chats, and the signed-in account, which stays on the device between two starts. */
export const ChatBlobDao = {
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

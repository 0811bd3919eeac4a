import { Relation } from '@/agreed/Relation'
import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { decodeList } from '@/models/decodeRecord'
import type { UserProfile } from '@/models/UserProfile'
import type { SqlValue, Statement } from '@/platform/SqlDatabase'
import { ChatDatabase, tableOf } from './ChatDatabase'

export const contactColumns = Object.keys(ChatConversation.fields).filter((name) => name !== 'op')
const columnNames = contactColumns.join(', ')
const marks = contactColumns.map(() => '?').join(', ')

const texts = ['photo_url', 'nickname', 'real_name', 'members', 'member_roles', 'role']
const assign = (rule: (name: string) => string) => texts.map((name) => `${name} = ${rule(name)}`).join(', ')
const newTexts = assign((name) => `ifnull(nullif(excluded.${name}, ''), ${name})`)
const latestTime = `last_send_tm = max(ifnull(last_send_tm, ''), ifnull(excluded.last_send_tm, ''))`
const missingTexts = assign((name) => `ifnull(nullif(${name}, ''), excluded.${name})`)

/** An open friend request keeps its relation, whatever else comes, until one of the two users makes them friends. */
const merged = `iif(relation = ${Relation.hasAsked} and excluded.relation & ${Relation.asked} = 0, relation,
  relation | excluded.relation)`

/** `member` says only that two users share a group: it does not replace a relation that exists. */
const relationBy = (rule: string) =>
  `relation = iif(excluded.relation = ${Relation.member} and relation > 0, relation, ${rule})`

/**
 * How a contact updates a row that exists. merge: it is news, and its relation is added to the old one. replace: it comes from
 * the server's list, and its relation replaces the old one. fill: it is old, and only fills in texts that are missing. None of
 * them blanks a text.
 */
const changes = {
  merge: `${newTexts}, ${latestTime}, ${relationBy(merged)}`,
  replace: `${newTexts}, ${latestTime}, ${relationBy('ifnull(nullif(excluded.relation, 0), relation)')}`,
  fill: missingTexts,
}

export const sixMonthsAgo = () => formatChineseDate(DateUtil.monthsAgo(6))

async function select(rest: string, values: SqlValue[] = []): Promise<ChatConversation[]> {
  const database = await ChatDatabase.open()
  const rows = await database.query(`select ${columnNames} from ${tableOf.contacts} ${rest}`, values)
  return decodeList(rows, (row) => ChatConversation.fromJson(row))
}

async function update(assignment: string, values: SqlValue[]): Promise<number> {
  const database = await ChatDatabase.open()
  const sql = `update ${tableOf.contacts} set ${assignment} where username = ?`
  return (await database.execute(sql, values)).changes
}

/** Stores a setting of the user for a chat. */
async function mark(column: string, chatId: string, value: number) {
  await update(`${column} = ?`, [value, chatId])
  ChatSocketManager.changes.next({ kind: 'mark', chatId })
}

/** The user is in the group. */
const isMember = `instr(',' || members || ',', ',' || ? || ',')`

/** The people and groups that the signed-in account has to do with. */
export const ChatContactDao = {
  /** Writes a contact without reading it first, as a part of the caller's transaction. */
  upsertStatement(contact: ChatConversation, change: keyof typeof changes = 'merge'): Statement {
    return [
      `insert into ${tableOf.contacts} (${columnNames}) values (${marks})
        on conflict (username) do update set ${changes[change]}`,
      contactColumns.map((name) => contact[name as keyof ChatConversation] as SqlValue),
    ]
  },

  /** Takes the user out of all groups but these. */
  leaveOthersStatement: (groupIds: readonly unknown[]): Statement => [
    `update ${tableOf.contacts} set members = trim(replace(',' || members || ',', ',' || ?1 || ',', ','), ',')
      where user_type = '2' and username not in (select value from json_each(?2))`,
    [AppGlobals.currentUser?.username, JSON.stringify(groupIds)],
  ],

  /** Ends the friendship with all users but these. With `endsRequests`, open friend requests of all others end, too. */
  partFromOthersStatement(usernames: readonly unknown[], { endsRequests = false } = {}): Statement {
    const bits = endsRequests ? Relation.hasAsked : Relation.friends
    return [
      `update ${tableOf.contacts} set relation = relation & ~${Relation.hasAsked}
        where relation & ${bits} = ${bits} and username not in (select value from json_each(?))`,
      [JSON.stringify(usernames)],
    ]
  },

  upsertOne: (contact: ChatConversation) => ChatContactDao.upsertAll([contact]),

  async upsertAll(contacts: readonly ChatConversation[]) {
    const database = await ChatDatabase.open()
    await database.transaction(contacts.map((contact) => ChatContactDao.upsertStatement(contact)))
  },

  /** The contact of a user, which is created if it is missing. */
  async ensureOwnRow({ username, nickname, photo_url, is_show_camerist }: UserProfile, isOwnAccount = false) {
    const contact = ChatConversation.of({ username, nickname, photo_url, user_type: is_show_camerist ?? '0' })
    if (isOwnAccount) Object.assign(contact, { relation: Relation.self, role: 'account' })
    const [sql, values] = ChatContactDao.upsertStatement(contact, 'fill')
    const database = await ChatDatabase.open()
    const [row] = await database.query(`${sql} returning ${columnNames}`, values)
    return ChatConversation.fromJson(row)
  },

  async findByUsername(username: string): Promise<ChatConversation | undefined> {
    return (await select('where username = ?', [username]))[0]
  },

  setTop: (username: string, isTop: number) => mark('isTop', username, isTop),
  setDisturb: (username: string, disturb: number) => mark('disturb', username, disturb),
  /** Blocks or unblocks a user. Groups that were blocked with their creator are unblocked together, too: see `isSilenced`. */
  async setShield(username: string, shield: number) {
    const database = await ChatDatabase.open()
    // One statement, so that a second tap of the switch cannot come in between.
    const sql = `update ${tableOf.contacts} set shield = ?1
      where username = ?2 or ?1 = 0 and user_type = '2' and instr(members || ',', ?2 || ',') = 1`
    await database.execute(sql, [shield, username])
    ChatSocketManager.changes.next({ kind: 'mark', chatId: username })
  },
  /** Clears these bits of a relation. */
  removeRelation: (username: string, relation: number) => update('relation = relation & ~?', [relation, username]),

  listBlocked: () => select('where shield = 1'),

  /** Without the groups that the user has left: only their chats stay. */
  listGroups: () =>
    select(`where relation = ${Relation.group} and shield <> 1 and ${isMember}`, [AppGlobals.currentUser?.username]),
  /** Sorted by name. */
  async listFriends(): Promise<ChatConversation[]> {
    const friends = await select(`where relation & ${Relation.friends} = ${Relation.friends}`)
    return friends.sort((one, other) => one.shownName.localeCompare(other.shownName, 'zh'))
  },

  searchByNickname: (key: string) =>
    select(`where user_type <> '2' and username <> ? and instr(lower(nickname), lower(?))`, [
      AppGlobals.currentUser?.username,
      key,
    ]),

  /** A group's own record, then its members, the owner first. Nothing for a group that the phone does not know. */
  async listGroupMembers(groupId: string, { includeGroup = true } = {}): Promise<ChatConversation[]> {
    const members = `(select ',' || members || ',' from ${tableOf.contacts} where username = ?1 and user_type = '2')`
    const place = `instr(${members}, ',' || username || ',')`
    const [group, ...others] = await select(
      `where username = ?1 and user_type = '2' or ${place} order by username <> ?1, ${place}`,
      [groupId],
    )
    return group && includeGroup ? [group, ...others] : others
  },

  /** The chats of the last six months that can go on: the pinned first, then the latest. */
  listRecentContacts: () =>
    select(
      `where last_send_tm >= ? and relation not in (0, ${Relation.self}, ${Relation.member})
        and (user_type <> '2' or shield <> 1 and ${isMember}) order by isTop desc, last_send_tm desc`,
      [sixMonthsAgo(), AppGlobals.currentUser?.username],
    ),
}

import { Relation } from '@/agreed/Relation'
import { serverTime } from '@/core/serverTime'
import type { ChatConversation } from '@/models/ChatConversation'
import type { Statement } from '@/platform/SqlDatabase'
import type { ChatFrame } from './ChatFrame'
import { ChatSocketManager, CommandError } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { ChatDatabase } from './database/ChatDatabase'
import { fetchUsersInfo, UserFetchType } from './fetchUsersInfo'
import { readGroups, readPeople } from './readContacts'

/**
 * When the server told its lists, in its own seconds. They are the truth about people: what it sent before that is history,
 * and changes no relation, member or role. Else last week's friend request would undo a friendship.
 */
export const listTimes = { groups: 0, people: 0, requests: 0 }

/** In seconds: so much may lie between this phone's clock and the server's. */
const clockTolerance = 60

/** Not each server tells the time of a list. One that has not come makes nothing history. */
const timeOf = (list: unknown, { send_tm }: ChatFrame) =>
  Array.isArray(list) ? Number(send_tm) || serverTime() / 1000 - clockTolerance : 0

/** A server that refuses a list still has the messages, which are asked for next. */
async function ask(cmd: string): Promise<ChatFrame> {
  try {
    return await ChatSocketManager.sendBusinessMessage({ cmd }, { endsWithLine: true })
  } catch (error) {
    if (error instanceof CommandError && error.reason === 'refused') return {}
    throw error
  }
}

type Listed = Record<string, unknown>

/** Whoever is not named is left behind: a list that is missing says nothing of the kind. */
async function takeOver(list: unknown, contacts: ChatConversation[], leaveOthers: (list: Listed[]) => Statement) {
  if (!Array.isArray(list)) return
  const database = await ChatDatabase.open()
  await database.transaction([
    ...contacts.map((contact) => ChatContactDao.upsertStatement(contact, 'replace')),
    leaveOthers(list),
  ])
}

/** Asks for all groups and people of the user, and takes over what the server says. */
export async function fetchLists() {
  const { gall, ...groupList } = await ask('lista')
  // At once: frames that wait behind the answer are compared with it.
  listTimes.groups = timeOf(gall, groupList)
  const groups = readGroups(gall)
  const blocked = new Set((await ChatContactDao.listBlocked()).map(({ username }) => username))
  // Of a group that the phone knows this changes nothing.
  for (const { group } of groups) group.shield = Number(group.maker !== undefined && blocked.has(group.maker))
  const contacts = groups.flatMap(({ group, members }) => [...members, group])
  await takeOver(gall, contacts, (list) => ChatContactDao.leaveOthersStatement(list.map(({ gid }) => gid)))

  // Other servers may name the friends alone.
  const { friends, has_requests, ...peopleList } = await ask('listf_ex')
  listTimes.people = timeOf(friends, peopleList)
  listTimes.requests = has_requests ? listTimes.people : 0
  await takeOver(friends, readPeople(friends), (list) =>
    ChatContactDao.partFromOthersStatement(
      list.map(({ username }) => username),
      { endsRequests: has_requests === true },
    ),
  )
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'listf_ex', frame: peopleList })
}

/** Asks who the user's friends are: nobody tells a phone that it has lost one. */
export async function fetchFriends() {
  const friends = await fetchUsersInfo(UserFetchType.friend_list)
  const database = await ChatDatabase.open()
  await database.transaction([
    ...friends.map((friend) => ChatContactDao.upsertStatement(Object.assign(friend, { relation: Relation.friends }))),
    ChatContactDao.partFromOthersStatement(friends.map(({ username }) => username)),
  ])
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'listf', frame: {} })
}

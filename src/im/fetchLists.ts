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
 * When the server made its lists, in seconds of its own clock. The lists are the truth about people: frames that were sent
 * before them change no relation, member or role. Else last week's friend request would undo a friendship.
 */
export const listTimes = { groups: 0, people: 0, requests: 0 }

/** In seconds: how far this phone's clock may differ from the server's. */
const clockTolerance = 60

/** Some servers do not send the time of a list. Zero for a list that has not come: then no frame counts as older. */
const timeOf = (list: unknown, { send_tm }: ChatFrame) =>
  Array.isArray(list) ? Number(send_tm) || serverTime() / 1000 - clockTolerance : 0

/** Goes on without a list that the server refuses: the messages, which are fetched next, may still come. */
async function ask(cmd: string): Promise<ChatFrame> {
  try {
    return await ChatSocketManager.sendBusinessMessage({ cmd }, { endsWithLine: true })
  } catch (error) {
    if (error instanceof CommandError && error.reason === 'refused') return {}
    throw error
  }
}

type Listed = Record<string, unknown>

/** Takes over the server's list, and parts from the contacts that it does not name. Without a list nothing changes. */
async function takeOver(list: unknown, contacts: ChatConversation[], leaveOthers: (list: Listed[]) => Statement) {
  if (!Array.isArray(list)) return
  const database = await ChatDatabase.open()
  await database.transaction([
    ...contacts.map((contact) => ChatContactDao.upsertStatement(contact, 'replace')),
    leaveOthers(list),
  ])
}

/** Fetches all groups and people of the user, and stores them. */
export async function fetchLists() {
  // Read before the server is asked: a list that is stored later than its answer would undo what newer frames have changed.
  const blocked = new Set((await ChatContactDao.listBlocked()).map(({ username }) => username))
  const { gall, ...groupList } = await ask('lista')
  // Set at once: frames that wait behind the answer are compared with it.
  listTimes.groups = timeOf(gall, groupList)
  const groups = readGroups(gall)
  // Only for new groups: the update of a known one leaves `shield` as it is.
  for (const { group } of groups) group.shield = Number(group.maker !== undefined && blocked.has(group.maker))
  const contacts = groups.flatMap(({ group, members }) => [...members, group])
  await takeOver(gall, contacts, (list) => ChatContactDao.leaveOthersStatement(list.map(({ gid }) => gid)))

  // Some servers list only friends here, and no open requests.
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

/** Fetches the user's friends: the server does not tell when one of them has ended the friendship. */
export async function fetchFriends() {
  const friends = await fetchUsersInfo(UserFetchType.friend_list)
  const database = await ChatDatabase.open()
  await database.transaction([
    ...friends.map((friend) => ChatContactDao.upsertStatement(Object.assign(friend, { relation: Relation.friends }))),
    ChatContactDao.partFromOthersStatement(friends.map(({ username }) => username)),
  ])
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'listf', frame: {} })
}

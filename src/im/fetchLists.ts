import type { ChatConversation } from '@/models/ChatConversation'
import type { Statement } from '@/platform/SqlDatabase'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { ChatDatabase } from './database/ChatDatabase'
import { readGroups, readPeople } from './readContacts'

/**
 * When the server told its lists, in its own seconds. They are the truth about people: what it sent before that is history,
 * and changes no relation, member or role. Else last week's friend request would undo a friendship.
 */
export const listTimes = { groups: 0, people: 0 }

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
  const { gall, ...groupList } = await ChatSocketManager.sendBusinessMessage({ cmd: 'lista' }, { endsWithLine: true })
  // At once: frames that wait behind the answer are compared with it.
  listTimes.groups = Number(groupList.send_tm) || 0
  const groups = readGroups(gall)
  const blocked = new Set((await ChatContactDao.listBlocked()).map(({ username }) => username))
  // Of a group that the phone knows this changes nothing.
  for (const { group } of groups) group.shield = Number(group.maker !== undefined && blocked.has(group.maker))
  const contacts = groups.flatMap(({ group, members }) => [...members, group])
  await takeOver(gall, contacts, (list) => ChatContactDao.leaveOthersStatement(list.map(({ gid }) => gid)))

  const { friends, ...peopleList } = await ChatSocketManager.sendBusinessMessage(
    { cmd: 'listf_ex' },
    { endsWithLine: true },
  )
  listTimes.people = Number(peopleList.send_tm) || 0
  await takeOver(friends, readPeople(friends), (list) =>
    ChatContactDao.partFromOthersStatement(list.map(({ username }) => username)),
  )
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'listf_ex', frame: peopleList })
}

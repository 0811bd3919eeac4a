import type { ChatConversation } from '@/models/ChatConversation'
import type { ChatFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { type ReadGroup, readGroup, readGroups, readPeople } from './readContacts'

/** What to ask the server for. */
export enum UserFetchType {
  /** All people related to the user. */
  all,
  /** A user, by mobile number or user name. */
  one,
  /** A group, then its members, by its id. */
  group,
  friend_list,
  friend_list_ex,
  /** The user's groups without their members. */
  group_list,
  /** The members of all groups, then the groups. */
  group_list_all,
}

interface Question {
  cmd: string
  /** The key in the frame for the user or group that is asked for. */
  keyName?: string
  read(answer: ChatFrame): ChatConversation[]
}

const groupsIn = (groups: ReadGroup[]) => groups.map(({ group }) => group)
const membersIn = (groups: ReadGroup[]) => groups.flatMap(({ members }) => members)

const questions: Record<UserFetchType, Question> = {
  [UserFetchType.all]: { cmd: 'fetch_user', read: ({ users }) => readPeople(users) },
  [UserFetchType.one]: { cmd: 'search', keyName: 'data', read: ({ user }) => readPeople([user]) },
  [UserFetchType.group]: {
    cmd: 'listm',
    keyName: 'gid',
    read(answer) {
      const { group, members } = readGroup(answer)
      return [group, ...members]
    },
  },
  [UserFetchType.friend_list]: { cmd: 'listf', read: ({ friends }) => readPeople(friends) },
  [UserFetchType.friend_list_ex]: { cmd: 'listf_ex', read: ({ friends }) => readPeople(friends) },
  [UserFetchType.group_list]: { cmd: 'listg', read: ({ groups }) => groupsIn(readGroups(groups)) },
  [UserFetchType.group_list_all]: {
    cmd: 'lista',
    read({ gall }) {
      const groups = readGroups(gall)
      return [...membersIn(groups), ...groupsIn(groups)]
    },
  },
}

/** Asks the server for people or groups. Nothing is stored. Fails with a `CommandError`. */
export async function fetchUsersInfo(type: UserFetchType, key?: string): Promise<ChatConversation[]> {
  const { cmd, keyName, read } = questions[type]
  return read(await ChatSocketManager.sendBusinessMessage(keyName ? { cmd, [keyName]: key } : { cmd }))
}

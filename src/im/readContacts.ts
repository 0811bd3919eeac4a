import { Relation } from '@/agreed/Relation'
import { toMapText } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { decodeList } from '@/models/decodeRecord'
import { readTime } from './frameTime'

const shownNames = 8

export const isMe = (username: unknown) => username === AppGlobals.currentUser?.username
export const isOwnRecord = (contact: ChatConversation | undefined) => isMe(contact?.username)

/** Reads a user from a frame. `last_send_tm` stays empty: only messages set the time of a chat. */
export const readPerson = (person: unknown, relation?: number): ChatConversation =>
  Object.assign(ChatConversation.fromJson(person), { last_send_tm: '' }, relation !== undefined && { relation })

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** Reads a list of users, without entries that have no user name. */
const readAll = (people: unknown, read: (person: unknown) => ChatConversation): ChatConversation[] =>
  decodeList(listOf(people), read).filter(({ username }) => username)

export const readPeople = (people: unknown) => readAll(people, (person) => readPerson(person))

/** Reads a member of a group. */
function readMember(person: unknown): ChatConversation {
  const member = readPerson(person)
  return Object.assign(member, { relation: isMe(member.username) ? Relation.self : Relation.member })
}

export const readMembers = (members: unknown) => readAll(members, readMember)

/** The names of the other members: the title of a group that has no name. */
export const namesOf = (members: readonly ChatConversation[]) =>
  members
    .filter(({ username, nickname }) => nickname && !isMe(username))
    .slice(0, shownNames)
    .map(({ nickname }) => nickname)
    .join('、')

export interface ReadGroup {
  group: ChatConversation
  members: ChatConversation[]
}

/** Reads a group from a list, or from the frame of a new group. */
export function readGroup(json: Record<string, unknown>): ReadGroup {
  const { gid, gname, photo_url, last_send_tm, roles, creator, order_id } = json
  const members = readMembers(json.members)
  const group = ChatConversation.fromJson({ username: gid, nickname: gname, photo_url })
  Object.assign(group, {
    user_type: '2',
    relation: Relation.group,
    role: order_id ? 'order' : undefined,
    last_send_tm: readTime(last_send_tm) ?? '',
    real_name: creator ?? (gname ? undefined : namesOf(members)),
    members: members.map(({ username }) => username).join(),
    member_roles: roles && toMapText(roles as Record<string, unknown>),
  })
  return { group, members }
}

export const readGroups = (groups: unknown): ReadGroup[] =>
  decodeList(listOf(groups), (group) => readGroup(Object(group))).filter(({ group }) => group.username)

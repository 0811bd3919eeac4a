import { Relation } from '@/agreed/Relation'
import { toMapText } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { decodeList } from '@/models/decodeRecord'
import { readTime } from './frameTime'

const shownNames = 8

export const isMe = (username: unknown) => username === AppGlobals.currentUser?.username
export const isOwnRecord = (contact: ChatConversation | undefined) => isMe(contact?.username)

/** Somebody in a frame. It says nothing about his messages, and these alone give a chat its time. */
export const readPerson = (person: unknown, relation?: number): ChatConversation =>
  Object.assign(ChatConversation.fromJson(person), { last_send_tm: '' }, relation !== undefined && { relation })

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** Whoever has no name is nobody. */
const readAll = (people: unknown, read: (person: unknown) => ChatConversation): ChatConversation[] =>
  decodeList(listOf(people), read).filter(({ username }) => username)

export const readPeople = (people: unknown) => readAll(people, (person) => readPerson(person))

/** Somebody in a group. */
function readMember(person: unknown): ChatConversation {
  const member = readPerson(person)
  return Object.assign(member, { relation: isMe(member.username) ? Relation.self : Relation.member })
}

export const readMembers = (members: unknown) => readAll(members, readMember)

/** The others, for a group that has no name. */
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

/** A group as lists and the news of a new group tell of it. */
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

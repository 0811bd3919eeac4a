import { messageKinds } from '@/agreed/messageKinds'
import { Relation } from '@/agreed/Relation'
import { parseMapString } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import type { ChatFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { ChatMessageDao } from './database/ChatMessageDao'
import type { ConversationEntry } from './database/chatQueries'
import { fetchUsersInfo, UserFetchType } from './fetchUsersInfo'
import { nextMessageId, stampMessage } from './messageId'

/* Each command resolves when the phone's tables hold the change, too, and fails with a `CommandError`. */

export async function sendFriendRequest(contact: ChatConversation, greeting: string) {
  const request = { cmd: 'askf', to: contact.username, msgtype: messageKinds.text, data: greeting }
  const frame = await ChatSocketManager.sendBusinessMessage(request)
  contact.relation |= Relation.asked
  await ChatContactDao.upsertOne(contact)
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'askf', frame })
}

/** `message` is the one that brought the request. */
export async function acceptFriendRequest({ contact, message }: ConversationEntry) {
  const { username: to, nickname } = contact
  const from = AppGlobals.currentUser?.username
  const answer = { cmd: 'acceptf', from, to, msgtype: messageKinds.text, data: '接受好友请求', msgid: message.msgid }
  await ChatSocketManager.sendBusinessMessage(answer)
  contact.relation |= Relation.friends
  await ChatContactDao.upsertOne(contact)
  const line = ChatMessage.of({
    msgtype: messageKinds.text,
    ...stampMessage(),
    cmd: 'one',
    from,
    to,
    sender: 'server',
    data: `你已添加了${nickname ?? ''}，现在可以开始聊天了`,
    isRead: 1,
    sendStatu: SendStatus.delivered,
  })
  await ChatMessageDao.insertMessage(line)
  ChatSocketManager.changes.next({ kind: 'message', message: line })
}

export async function deleteFriend(username: string) {
  const parting = { cmd: 'deletef', to: username, msgtype: messageKinds.text, data: '删除好友' }
  const frame = await ChatSocketManager.sendBusinessMessage(parting)
  await ChatContactDao.removeRelation(username, Relation.hasAsked)
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'deletef', frame })
}

type Roles = Record<string, string | undefined>

interface GroupOptions {
  /** Without it a new group is created. */
  groupId?: string
  name?: string
  /** The group belongs to this order. */
  orderId?: string
}

export interface ChangedGroup {
  gid: string
  photo_url?: string
}

/** Creates a group of these people, or changes one: each is added or removed (`op`), or takes a `role`. */
export async function changeGroupMembers(
  members: readonly ChatConversation[],
  { groupId, name = '', orderId }: GroupOptions = {},
): Promise<ChangedGroup> {
  if (!groupId) return createGroup(members, name, orderId)
  const group = await findGroup(groupId)
  const frame = changeFrame(members, group)
  return frame ? sendChange(frame) : { gid: groupId, photo_url: group.photo_url }
}

async function sendChange(frame: ChatFrame & { cmd: string }): Promise<ChangedGroup> {
  const { gid, photo_url } = await ChatSocketManager.sendBusinessMessage(frame)
  return { gid: String(gid), photo_url: photo_url as string | undefined }
}

/** The ids of commands for new groups that the server has not answered, by their people: with the same id it makes no second group. */
const unanswered = new Map<string, string>()

async function createGroup(members: readonly ChatConversation[], name: string, orderId?: string) {
  const people = [orderId, ...members.map(({ username }) => username)].toSorted().join()
  const msgid = unanswered.get(people) ?? nextMessageId()
  unanswered.set(people, msgid)
  const group = await sendChange(newGroupFrame(members, msgid, name, orderId))
  unanswered.delete(people)
  return group
}

function newGroupFrame(members: readonly ChatConversation[], msgid: string, gname: string, order_id?: string) {
  const roles: Roles = {}
  for (const { role, username } of members) if (role) roles[role] = username
  const [first] = members
  // The user who creates the group of an order is its photographer (role1), except for the customer (role7), or when another
  // one was chosen.
  if (order_id && first?.role !== 'role7') roles.role1 ??= first?.username
  const frame = {
    cmd: 'addg',
    msgid,
    gname,
    members: members.map(({ username }) => username),
    order_id,
  }
  return Object.keys(roles).length > 0 ? { ...frame, roles } : frame
}

/** Fetched from the server: each change sends all roles, and another phone may have assigned some since. */
async function findGroup(groupId: string): Promise<ChatConversation> {
  const contacts = await fetchUsersInfo(UserFetchType.group, groupId)
  if (!(await ChatContactDao.findByUsername(groupId))) await ChatContactDao.upsertAll(contacts)
  return contacts[0] as ChatConversation
}

/** Undefined when nothing would change. */
function changeFrame(wanted: readonly ChatConversation[], { username: to, members, member_roles }: ChatConversation) {
  const present = new Set(members?.split(','))
  const before: Roles = parseMapString(member_roles)
  const roles = { ...before }
  const countRoles = (username: string) => Object.values(before).filter((holder) => holder === username).length

  const changes = new Map<string, 'add' | 'del'>()
  for (const { username = '', op, role } of wanted) {
    const last = role && before[role]
    if (!role) {
      if (present.has(username) === (op === 'del')) changes.set(username, op === 'del' ? 'del' : 'add')
    } else if (last !== username) {
      roles[role] = username
      // A member who only had this role is removed.
      if (last && role !== 'role' && countRoles(last) === 1) changes.set(last, 'del')
      if (countRoles(username) === 0) changes.set(username, 'add')
    }
  }
  if (changes.size === 0 && wanted.every(({ role, username }) => !role || before[role] === username)) return undefined
  const from = AppGlobals.currentUser?.username
  return {
    cmd: 'adx',
    msgid: nextMessageId(),
    from,
    to,
    ...(changes.size > 0 && { members: Array.from(changes, ([uid, op]) => ({ uid, op })) }),
    ...(Object.keys(roles).length > 0 && { roles }),
  }
}

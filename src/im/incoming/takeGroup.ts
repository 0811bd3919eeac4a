import { Relation } from '@/agreed/Relation'
import { toMapText } from '@/core/parseMapString'
import { fetchUsersInfo, UserFetchType } from '@/im/fetchUsersInfo'
import { frameTime } from '@/im/frameTime'
import { type GroupChange, GroupNoticeBuilder } from '@/im/GroupNoticeBuilder'
import { isOwnRecord, namesOf, readGroup, readMembers } from '@/im/readContacts'
import { ChatConversation } from '@/models/ChatConversation'
import type { News } from './News'

const namesIn = ({ members }: ChatConversation) => members?.split(',').filter(Boolean) ?? []

/** Writes a line into the chat for each change. Each line needs an id of its own. */
function tell(news: News, members: ChatConversation[], changes: GroupChange[]) {
  const { ctrl = '', msgid, gid, to } = news.frame
  if (news.contact(gid ?? to)?.shield === 1) return
  const time = frameTime(news.frame)
  const lines = changes.map((change, place) => GroupNoticeBuilder.build(change, String(Number(msgid) + place), time))
  for (const line of lines) news.storeMessage(line)
  news.changes.push({ kind: 'frame', ctrl, frame: news.frame, members })
}

/** A new group, or new members in the existing group of an order. */
export function takeNewGroup(news: News) {
  const { group, members } = readGroup(news.frame)
  const before = news.contact(group.username)
  const isHistory = news.isHistory('groups')
  // The server's list no longer names this group: the user has left it since.
  if (isHistory && !before) {
    const others = members.filter((member) => !isOwnRecord(member))
    group.members = others.map(({ username }) => username).join()
  }
  for (const contact of [...members, group]) news.storeContact(contact)

  const operator = members.find(({ username }) => username === news.frame.from) ?? members[0]
  if (before && !isHistory) {
    const known = namesIn(before)
    const newcomers = members.filter(({ username = '' }) => !known.includes(username))
    const changes = newcomers.map((member): GroupChange => ({ operation: 'add', group, members, operator, member }))
    return tell(news, members, changes)
  }
  tell(news, members, [{ operation: 'create', group, members, operator }])
  if (operator && !isOwnRecord(operator) && group.shield !== 1) news.ring(operator.username)
}

/**
 * Fetches the whole group when the user was added to it, or the phone does not know it: the frame names only the members that
 * have changed.
 */
export async function fetchNewGroup(news: News) {
  const { gid, to, members } = news.frame
  const me = readMembers(members).find(isOwnRecord)
  const isNewHere = news.contact(gid ?? to) === undefined
  const hasLeft = me?.op === 'del'
  if (news.isSilent || hasLeft || !(me || isNewHere)) return
  for (const contact of await fetchUsersInfo(UserFetchType.group, String(gid ?? to))) news.storeContact(contact)
}

/** Members were added or removed, or have other roles. */
export function takeGroupChange(news: News) {
  const { gid, to, from, photo_url, roles } = news.frame
  const changed = readMembers(news.frame.members)
  const operator = news.contact(from)
  const known = news.contact(gid ?? to)
  if (!known && changed.some((member) => isOwnRecord(member) && member.op === 'del')) {
    if (!news.isSilent) news.alert(`你已被"${from ?? ''}"移出群聊`)
    return
  }
  const group =
    known ??
    ChatConversation.fromJson({ username: gid ?? to, user_type: '2', relation: Relation.group, last_send_tm: '' })
  for (const member of changed) news.storeContact(member)

  const names = new Set(namesIn(group))
  for (const { username = '', op } of changed) names[op === 'del' ? 'delete' : 'add'](username)
  const members = [...names].map((name) => news.contact(name)).filter((member) => member !== undefined)
  if (!news.isHistory('groups')) {
    group.members = [...names].join()
    if (photo_url) group.photo_url = String(photo_url)
    if (roles) group.member_roles = toMapText({ ...roles })
    if (!group.nickname) group.real_name = namesOf(members)
    news.storeContact(group)
  }
  const changes = changed.map((member): GroupChange => {
    return { operation: member.op === 'del' ? 'del' : 'add', group, members, operator, member }
  })
  tell(news, changed, changes)
}

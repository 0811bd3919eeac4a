import { messageKinds } from '@/agreed/messageKinds'
import type { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { isOwnRecord } from './readContacts'

export interface GroupChange {
  operation: 'create' | 'add' | 'del'
  group: ChatConversation
  /** All members, the owner first. */
  members: readonly ChatConversation[]
  /** Who made the change. */
  operator: ChatConversation | undefined
  /** Who was added or removed. */
  member?: ChatConversation
}

type Person = ChatConversation | undefined

const quoted = (person: Person) => `"${person?.nickname ?? ''}"`

/** Names all members but some. */
const others = (members: readonly ChatConversation[], ...left: Person[]) =>
  members
    .filter(({ username }) => !left.some((person) => person?.username === username))
    .map(({ nickname }) => nickname)
    .join('、')

const withOthers = (names: string) => (names ? `，群聊参与人还有：${names}` : '')

function describe({ operation, group, members, operator, member }: GroupChange): string {
  const author = isOwnRecord(operator) ? '你' : quoted(operator)
  if (operation === 'create') {
    const name = group.nickname ? `《${group.nickname}》` : ''
    if (isOwnRecord(operator)) return `你邀请${others(members, operator)}加入了${name}群聊`
    return `${author}邀请你加入了${name}群聊${withOthers(others(members, operator, members.find(isOwnRecord)))}`
  }
  if (operation === 'del') return `${author}将${isOwnRecord(member) ? '你' : quoted(member)}移出了群聊`
  if (isOwnRecord(member)) return `${author}邀请你加入了群聊${withOthers(others(members, operator, member))}`
  return `${author}邀请${quoted(member)}加入了群聊`
}

/** Makes the lines in a group's chat that tell who was added or removed. */
export const GroupNoticeBuilder = {
  build(change: GroupChange, msgid: string, send_tm: string): ChatMessage {
    const { operation, group, operator } = change
    return ChatMessage.of({
      msgtype: messageKinds.text,
      msgid,
      data: describe(change),
      from: 'server',
      to: group.username,
      sender: 'server',
      send_tm,
      ctrl: operation === 'create' ? 'group' : 'adx',
      // Only an invitation to a new group counts as unread.
      isRead: operation === 'create' && !isOwnRecord(operator) ? undefined : 1,
      sendStatu: SendStatus.delivered,
    })
  },
}

import { chatTime, chatTimeNow } from './ChatMessage'
import { type FieldReader, fromKeys, integer, recordOf, text } from './decodeRecord'

/** A set of bits: the server sends the number, the table keeps its binary digits. */
const relationBits: FieldReader<number> = (value) => integer(typeof value === 'string' ? Number(`0b${value}`) : value)

/** A chat partner or a group: one row of the conversation table. */
export class ChatConversation extends recordOf({
  /** The partner's user name, or the group's id. */
  username: fromKeys(text, 'username', 'uid'),
  photo_url: fromKeys(text, 'photo_url', 'photo'),
  nickname: text,
  isTop: integer,
  /** 1 when the partner is blocked. */
  shield: integer,
  /** 1 when the chat is muted. */
  disturb: integer,
  relation: relationBits,
  /** Of a person: the name that the signed-in user gave this contact. Of a group: its creator, else its members if it has no name. */
  real_name: text,
  members: text,
  /** Of a member of a group: the role there. Of a group: "order" when it belongs to an order. */
  role: text,
  /** Map text: see `TeamRoles`. */
  member_roles: text,
  last_send_tm: chatTime,
  /** "2" a group, anything else a person. */
  user_type: text,
  /** Unread messages. */
  msgcount: integer,
  /** "add" or "del", where the record stands for a change of a group's members. */
  op: text,
}) {
  override isTop = 0
  override shield = 0
  override disturb = 0
  override relation = 0
  override last_send_tm = chatTimeNow()
  override user_type = '0'
  override msgcount = 0

  /** A group of which only the id is known. */
  static ofGroup = (id: string) => ChatConversation.of({ username: id, user_type: '2' })

  get isGroup(): boolean {
    return this.user_type === '2'
  }

  /** The name in lists and titles. A group without a name has the names of its members in `real_name`. */
  get shownName(): string {
    return this.nickname || this.real_name || ''
  }

  /** For searches: whether its name holds the word. */
  isCalled(word: string): boolean {
    return this.shownName.toLowerCase().includes(word.toLowerCase())
  }

  /** The user who has made the group. The group of an order has none. */
  get maker(): string | undefined {
    return this.isGroup && this.role !== 'order' ? this.members?.split(',')[0] : undefined
  }

  /** The row of the conversation table. */
  override toJson() {
    this.last_send_tm ||= chatTimeNow()
    const { op, ...row } = super.toJson()
    return row
  }

  equals(other: unknown): boolean {
    return other instanceof ChatConversation && other.username === this.username
  }
}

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
  /** 1 when it makes no sound. */
  disturb: integer,
  relation: relationBits,
  /** The name that the user gave him. */
  real_name: text,
  members: text,
  /** Of somebody in a group: what he does there. Of a group: "order" when it belongs to one. */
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

  /** A group without a name of its own is called by its members. */
  get shownName(): string {
    return this.nickname || this.real_name || ''
  }

  /** For searches: whether its name holds the word. */
  isCalled(word: string): boolean {
    return this.shownName.toLowerCase().includes(word.toLowerCase())
  }

  /** Whose group it is. An order's is nobody's. */
  get maker(): string | undefined {
    return this.isGroup && this.role !== 'order' ? this.members?.split(',')[0] : undefined
  }

  /** The row. */
  override toJson() {
    this.last_send_tm ||= chatTimeNow()
    const { op, ...row } = super.toJson()
    return row
  }

  equals(other: unknown): boolean {
    return other instanceof ChatConversation && other.username === this.username
  }
}

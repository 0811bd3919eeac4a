import type { ChatFrame } from '@/im/ChatFrame'
import { contactColumns } from '@/im/database/ChatContactDao'
import { tableOf } from '@/im/database/ChatDatabase'
import { frameTime } from '@/im/frameTime'
import { OfflineWindow } from '@/im/OfflineWindow'
import { ChatConversation } from '@/models/ChatConversation'
import { decodeList } from '@/models/decodeRecord'
import type { SqlDatabase } from '@/platform/SqlDatabase'

/** What the tables hold about a batch of frames, before these change it. */
export interface Standing {
  contacts: Map<string, ChatConversation>
  /** The msgids of frames that have come before. */
  repeated: Set<string>
}

/**
 * The id of a notice. Likes and follows have one for each user, so that a second like renews the notice of the first. If `data` is a
 * text, which some servers send, the notice keeps the frame's id.
 */
export function noticeIdOf({ ctrl, msgid = '', data }: ChatFrame): string {
  const { from_username, nid } = Object(data)
  if (from_username === undefined) return msgid
  if (ctrl === 'like') return `${from_username}-${nid}`
  return ctrl === 'focus' ? `${from_username}-focus` : msgid
}

const listed = '(select value from json_each(?))'

const contactsSql = () => `select ${contactColumns} from ${tableOf.contacts} where username in ${listed}
  union select ${contactColumns.map((name) => `member.${name}`)} from ${tableOf.contacts} chat
    join ${tableOf.contacts} member on instr(',' || chat.members || ',', ',' || member.username || ',')
    where chat.username in ${listed}`

/** Also reads the members of groups that change. */
export async function readStanding(database: SqlDatabase, frames: readonly ChatFrame[]): Promise<Standing> {
  const concerned = frames.flatMap(({ from, to, gid, data }) => [from, to, gid, Object(data).from_username])
  const changing = frames.filter(({ ctrl }) => ctrl === 'adx' || ctrl === 'addg').map(({ gid, to }) => gid ?? to)
  const [contacts, messages, notices] = await database.transaction([
    [contactsSql(), [JSON.stringify(concerned), JSON.stringify(changing)]],
    [
      `select msgid from ${tableOf.messages} where msgid in ${listed}`,
      [JSON.stringify(frames.map(({ msgid }) => msgid))],
    ],
    [
      `select msgid, send_tm from ${tableOf.notices} where msgid in ${listed}`,
      [JSON.stringify(frames.map(noticeIdOf))],
    ],
  ])
  const known = decodeList(contacts?.rows ?? [], (row) => ChatConversation.fromJson(row))
  const storedMessages = new Set(messages?.rows.map(({ msgid }) => msgid))
  const noticeTimes = new Map(notices?.rows.map(({ msgid, send_tm }) => [msgid, String(send_tm)]))
  const hasCome = (frame: ChatFrame) =>
    OfflineWindow.has(frame.msgid ?? '') ||
    storedMessages.has(frame.msgid) ||
    (noticeTimes.get(noticeIdOf(frame)) ?? '') >= frameTime(frame)
  return {
    contacts: new Map(known.map((contact) => [contact.username ?? '', contact])),
    repeated: new Set(frames.filter(hasCome).map(({ msgid }) => msgid ?? '')),
  }
}

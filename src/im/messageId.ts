import { serverTime } from '@/core/serverTime'
import { type ChatMessage, chatTimeNow } from '@/models/ChatMessage'
import { readTime } from './frameTime'

/*
 * Message ids
 *
 * Microseconds since 1970, as digits. A message has the same id on both phones, and chats are sorted by it, as text. So ids
 * follow the server's clock, not the phone's, and each is above all that this phone has seen: an answer never stands above its
 * question. A message that reaches the server late, or from a clock that was wrong, gets another id there, and stands last.
 */

/** No right clock gives ids that are further ahead. */
const tolerance = 5000

/** The newest that this phone has given or seen. */
let newest = 0

/** An id of that long ago, to compare others with. */
export const messageIdBefore = (milliseconds: number) => String((serverTime() - milliseconds) * 1000)

export const highestMessageId = () => messageIdBefore(-tolerance)

/** One from a clock that was ahead does not count: else new ids would be wrong for as long. */
const readId = (id: unknown) => (Number(id) <= Number(highestMessageId()) ? Number(id) : 0)

/** New ids lie above this one, which came from elsewhere. */
export function raiseMessageIds(msgid: unknown) {
  newest = Math.max(readId(newest), readId(msgid))
}

export function nextMessageId(): string {
  // Browsers tell whole milliseconds. The rest is drawn, so that two people who write at once get two ids.
  const drawn = Math.floor(Math.random() * 1000)
  newest = Math.max(serverTime() * 1000, readId(newest) + 1) + drawn
  return String(newest)
}

/** A message's id with its time. */
export type MessageStamp = Pick<ChatMessage, 'send_tm'> & { msgid: string }

/** What a new message starts with; with an id, what the server has made of it. */
export const stampMessage = (msgid = nextMessageId()): MessageStamp => ({
  msgid,
  send_tm: readTime(Number(msgid) / 1e6) ?? chatTimeNow(),
})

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

/** In milliseconds. Ids that are further ahead come from a wrong clock. */
const tolerance = 5000

/** The newest id that this phone has made or seen. */
let newest = 0

/** The id that a message of that long ago would have, to compare others with. */
export const messageIdBefore = (milliseconds: number) => String((serverTime() - milliseconds) * 1000)

export const highestMessageId = () => messageIdBefore(-tolerance)

/** Ignores an id from a clock that was ahead: else all new ids would be ahead, too. */
const readId = (id: unknown) => (Number(id) <= Number(highestMessageId()) ? Number(id) : 0)

/** Makes all new ids higher than this one, which came from elsewhere. */
export function raiseMessageIds(msgid: unknown) {
  newest = Math.max(readId(newest), readId(msgid))
}

export function nextMessageId(): string {
  // Browsers only tell milliseconds. The microseconds are random, so that two users who write at once get different ids.
  const drawn = Math.floor(Math.random() * 1000)
  newest = Math.max(serverTime() * 1000, readId(newest) + 1) + drawn
  return String(newest)
}

/** A message's id with its time. */
export type MessageStamp = Pick<ChatMessage, 'send_tm'> & { msgid: string }

/** The id and time of a new message, or of one that the server has given another id. */
export const stampMessage = (msgid = nextMessageId()): MessageStamp => ({
  msgid,
  send_tm: readTime(Number(msgid) / 1e6) ?? chatTimeNow(),
})

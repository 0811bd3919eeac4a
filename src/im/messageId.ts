import { AppGlobals } from '@/models/AppGlobals'
import type { ChatMessage } from '@/models/ChatMessage'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { frameTime } from './frameTime'

/*
 * Message ids
 *
 * Microseconds since 1970, as digits. A message keeps its id for life, on both phones, and chats are sorted by it, as text.
 * So ids follow the server's clock, not the phone's, and each is above all that this phone has seen: an answer never stands
 * above its question.
 */

/** How far this phone's clock is ahead of the server's, in milliseconds. Kept, for what is written without a line. */
const clockAhead = 'CHAT_CLOCK_AHEAD'

/** The newest that this phone has seen. */
let newest = 0
/** The last one given here. */
let given = 0

const serverTime = () => Date.now() - PreferencesStore.getInt(clockAhead)

/** `seconds` as frames carry them. */
export function setServerTime(seconds: number) {
  if (!(seconds > 0)) return
  const ahead = Date.now() - Math.floor(seconds * 1000)
  // A phone asks before it knows the time. Ids that its own clock gave to questions must not lift those of messages.
  if (Math.abs(ahead - PreferencesStore.getInt(clockAhead)) > 1000) given = 0
  PreferencesStore.putInt(clockAhead, ahead)
}

/** New ids lie above this one, which came from elsewhere. */
export function raiseMessageIds(msgid: string | undefined) {
  const id = Number(msgid)
  if (Number.isSafeInteger(id)) newest = Math.max(newest, id)
}

export function nextMessageId(): string {
  // Browsers tell whole milliseconds. The rest is drawn, so that two people who write at once get two ids.
  const drawn = Math.floor(Math.random() * 1000)
  given = Math.max(serverTime() * 1000, newest + 1, given + 1) + drawn
  return String(given)
}

/** What a new message starts with. Its time is the server's, too: else it would not fit to those of its answers. */
export const stampMessage = (): Pick<ChatMessage, 'msgid' | 'send_tm'> => ({
  msgid: nextMessageId(),
  send_tm: frameTime({ send_tm: serverTime() / 1000 }),
})

/** An id of that long ago, to compare others with. */
export const messageIdBefore = (milliseconds: number) => String((serverTime() - milliseconds) * 1000)

const me = () => AppGlobals.currentUser?.username ?? ''

/** The chat that a message belongs to: its partner's user name, or the group's id. */
export const chatIdOf = ({ from, to }: Pick<ChatMessage, 'from' | 'to'>) => (to === me() ? from : to)

/** Whether that chat is a group. */
export const isInGroup = ({ ctrl, cmd }: Pick<ChatMessage, 'ctrl' | 'cmd'>) =>
  [ctrl, cmd].some((word) => word === 'group' || word === 'adx')

/**
 * `chatIdOf` for a row of the message table. An index holds exactly this expression: nothing may be bound in it, and the cast
 * lets a column be compared with it.
 */
export const chatIdInSql = () =>
  `cast(case when "to" = '${me().replaceAll("'", "''")}' then "from" else "to" end as text)`

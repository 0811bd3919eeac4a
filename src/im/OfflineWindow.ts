import { decimalText } from '@/core/decimalText'
import { serverTime } from '@/core/serverTime'
import { PreferencesStore } from '@/storage/PreferencesStore'
import type { ChatFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { offlineWindowKey } from './database/ChatDatabase'
import { nextMessageId } from './messageId'

const week = 7 * 24 * 3600

/**
 * The msgids that were stored since the last answer to `offline`. The server may not know of them: an acknowledgement can get
 * lost.
 */
const received = new Set<string>()

/** The period in which the phone may have missed messages. Its begin is stored for each account, and survives a reload. */
export const OfflineWindow = {
  record: (msgid: string) => received.add(msgid),
  has: (msgid: string) => received.has(msgid),

  /** Whether the phone has fetched its messages since the login. */
  hasBegun: () => PreferencesStore.getString(offlineWindowKey()) !== '',

  /** The command that asks for missed messages: after a login, or with new tables, for all of the last week. */
  question(): ChatFrame & { cmd: string } {
    const now = serverTime() / 1000
    const question = { cmd: 'offline', version: '1', msgid: nextMessageId() }
    const begin = PreferencesStore.getString(offlineWindowKey())
    if (!begin) {
      received.clear()
      return { ...question, begin_tm: decimalText(now - week) }
    }
    return { ...question, begin_tm: begin, end_tm: decimalText(now), msgids: [...received] }
  },

  /** After the answer: the server knows these msgids now, and the next question starts at `begin`. */
  advance(msgids: unknown, begin: string) {
    if (Array.isArray(msgids)) for (const msgid of msgids) received.delete(msgid)
    PreferencesStore.putString(offlineWindowKey(), begin)
  },
}

/** Fetches what the phone has missed. Resolves when all of it is stored. */
export async function readOfflineMessage() {
  const question = OfflineWindow.question()
  const { send_tm } = await ChatSocketManager.sendBusinessMessage(question, { endsWithLine: true, isLong: true })
  if (send_tm) OfflineWindow.advance(question.msgids, send_tm)
}

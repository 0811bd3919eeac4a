import { serverTime } from '@/core/serverTime'
import { PreferencesStore } from '@/storage/PreferencesStore'
import type { ChatFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { offlineWindowKey } from './database/ChatDatabase'
import { nextMessageId } from './messageId'

const week = 7 * 24 * 3600

/** In seconds, always with a fraction. */
const secondsText = (seconds: number) => (Number.isInteger(seconds) ? `${seconds}.0` : String(seconds))

/** What has been stored since the last answer to `offline`. The server may not know yet: a word to it can get lost. */
const received = new Set<string>()

/** The time from which the phone may have missed something. Its begin outlives the page; each account has its own. */
export const OfflineWindow = {
  record: (msgid: string) => received.add(msgid),
  has: (msgid: string) => received.has(msgid),

  /** The question for what is missing. With new tables, or after a login, that is all of the last week. */
  question(): ChatFrame & { cmd: string } {
    const now = serverTime() / 1000
    const question = { cmd: 'offline', version: '1', msgid: nextMessageId() }
    const begin = PreferencesStore.getString(offlineWindowKey())
    if (!begin) {
      received.clear()
      return { ...question, begin_tm: secondsText(now - week) }
    }
    return { ...question, begin_tm: begin, end_tm: secondsText(now), msgids: [...received] }
  },

  /** The server knows now what it was told. */
  advance(msgids: unknown, begin: string) {
    if (Array.isArray(msgids)) for (const msgid of msgids) received.delete(msgid)
    PreferencesStore.putString(offlineWindowKey(), begin)
  },
}

/** Resolves when all that the phone has missed is stored. */
export async function readOfflineMessage() {
  const question = OfflineWindow.question()
  const { send_tm } = await ChatSocketManager.sendBusinessMessage(question, { endsWithLine: true, isLong: true })
  if (send_tm) OfflineWindow.advance(question.msgids, send_tm)
}

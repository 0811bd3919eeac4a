import { Subject } from 'rxjs'
import { messageKinds } from '@/agreed/messageKinds'
import { attempt } from '@/core/attempt'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { stampMessage } from '@/im/messageId'
import { DraftStore } from '@/storage/DraftStore'
import { type ChatMembers, sendToChat } from './sendToChat'

interface Leaving {
  msgid: string
  text: string
}

interface ChatDraft {
  /** What stands in the field. */
  text: string
  /** Taken from the field, and not yet stored as messages. */
  leaving: Leaving[]
}

const thingOf = (chatId: string) => `chat ${chatId}`

const isLeaving = (entry: Partial<Leaving> | null): entry is Leaving =>
  typeof entry?.msgid === 'string' && typeof entry.text === 'string'

function read(chatId: string): ChatDraft {
  const { text, leaving } = DraftStore.read(thingOf(chatId)) ?? {}
  return {
    text: typeof text === 'string' ? text : '',
    leaving: Array.isArray(leaving) ? leaving.filter(isLeaving) : [],
  }
}

function write(chatId: string, draft: ChatDraft) {
  const isOver = draft.text === '' && draft.leaving.length === 0
  DraftStore.write(thingOf(chatId), isOver ? undefined : draft)
  chatDraft.changes.next()
}

/** What this window is sending. Whatever else is leaving was left behind by one that has gone. */
const sending = new Set<string>()

/** A text has become a message, or it comes back into the field, before what was typed since. */
function settle(chatId: string, msgid: string, isStored: boolean) {
  const { text, leaving } = read(chatId)
  const left = leaving.find((entry) => entry.msgid === msgid)
  // Another account has signed in.
  if (!left) return
  write(chatId, { text: isStored ? text : left.text + text, leaving: leaving.filter((entry) => entry !== left) })
  DraftStore.keep()
}

/**
 * What somebody types into a chat. It is in one place at any moment, the field or the chat, whatever happens: a refusal, a
 * closed page, a reload.
 */
export const chatDraft = {
  changes: new Subject<void>(),

  text: (chatId: string) => read(chatId).text,

  type: (chatId: string, text: string) => write(chatId, { ...read(chatId), text }),

  async send(to: ChatMembers) {
    const chatId = to.chat.username ?? ''
    const { text, leaving } = read(chatId)
    if (!text) return
    const stamp = stampMessage()
    sending.add(stamp.msgid)
    write(chatId, { text: '', leaving: [...leaving, { msgid: stamp.msgid, text }] })
    DraftStore.keep()
    const msgid = await sendToChat(to, { msgtype: messageKinds.text, text }, stamp)
    sending.delete(stamp.msgid)
    settle(chatId, stamp.msgid, msgid !== undefined)
  },

  /** Finds out what has become of texts whose window has gone while it sent them. */
  async recover(chatId: string) {
    for (const { msgid } of read(chatId).leaving.filter((left) => !sending.has(left.msgid))) {
      await attempt('chatDraft', async () => {
        const message = await ChatMessageDao.find(msgid)
        settle(chatId, msgid, message !== undefined)
      })
    }
  },
}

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
  /** The text in the field. */
  text: string
  /** Texts that were taken from the field, and are not stored as messages yet. */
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

/** The ids that this window is sending. Other texts in `leaving` are left over from a window that was closed. */
const sending = new Set<string>()

/** Ends the sending of a text: it was stored as a message, or else it goes back into the field, before what was typed since. */
function settle(chatId: string, msgid: string, isStored: boolean) {
  const { text, leaving } = read(chatId)
  const left = leaving.find((entry) => entry.msgid === msgid)
  // Another account has signed in.
  if (!left) return
  write(chatId, { text: isStored ? text : left.text + text, leaving: leaving.filter((entry) => entry !== left) })
  DraftStore.keep()
}

/**
 * The text that the user types into a chat. At any moment it is either in the field or in the chat, whatever happens: a
 * refusal, a closed page, a reload.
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

  /** Finds out what has become of texts whose window was closed while it sent them. */
  async recover(chatId: string) {
    for (const { msgid } of read(chatId).leaving.filter((left) => !sending.has(left.msgid))) {
      await attempt('chatDraft', async () => {
        const message = await ChatMessageDao.find(msgid)
        settle(chatId, msgid, message !== undefined)
      })
    }
  },
}

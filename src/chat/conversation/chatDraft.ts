import { Subject } from 'rxjs'
import { messageKinds } from '@/agreed/messageKinds'
import { attempt } from '@/core/attempt'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { nextMessageId, stampMessage } from '@/im/messageId'
import { readMembers } from '@/im/openChat'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { chatDraftOf, DraftStore } from '@/storage/DraftStore'
import { isDraftPhoto } from '@/storage/draftPhotos'
import { type ChatMembers, type LeavingPhoto, sendPhotosToChat, sendToChat } from './sendToChat'

interface Leaving {
  msgid: string
  text: string
}

interface ChatDraft {
  /** The text in the field. */
  text: string
  /** Texts that were taken from the field, and are not stored as messages yet. */
  leaving: Leaving[]
  /** Photos that were chosen, and are not stored as messages yet. */
  photos: LeavingPhoto[]
}

const isLeaving = (entry: Partial<Leaving> | null): entry is Leaving =>
  typeof entry?.msgid === 'string' && typeof entry.text === 'string'

const isLeavingPhoto = (entry: Partial<LeavingPhoto> | null): entry is LeavingPhoto =>
  typeof entry?.msgid === 'string' && isDraftPhoto(entry.photo)

function read(chatId: string): ChatDraft {
  const { text, leaving, photos } = DraftStore.read(chatDraftOf(chatId)) ?? {}
  return {
    text: typeof text === 'string' ? text : '',
    leaving: Array.isArray(leaving) ? leaving.filter(isLeaving) : [],
    photos: Array.isArray(photos) ? photos.filter(isLeavingPhoto) : [],
  }
}

function write(chatId: string, draft: ChatDraft) {
  const isOver = draft.text === '' && draft.leaving.length === 0 && draft.photos.length === 0
  DraftStore.write(chatDraftOf(chatId), isOver ? undefined : draft)
  chatDraft.changes.next()
}

/** The ids that this window is sending. Others that are leaving are left over from a window that was closed. */
const sending = new Set<string>()

/** Ends the sending of a text: it was stored as a message, or else it goes back into the field, before what was typed since. */
function settle(chatId: string, msgid: string, isStored: boolean) {
  const { text, leaving, photos } = read(chatId)
  const left = leaving.find((entry) => entry.msgid === msgid)
  // Another account has signed in.
  if (!left) return
  const others = leaving.filter((entry) => entry !== left)
  write(chatId, { text: isStored ? text : left.text + text, leaving: others, photos })
  DraftStore.keep()
}

/** Sends photos of the draft, and removes each from it when its sending has ended. */
async function sendKept(to: ChatMembers, photos: readonly LeavingPhoto[]) {
  const chatId = to.chat.username ?? ''
  for (const { msgid } of photos) sending.add(msgid)
  await sendPhotosToChat(to, photos, (sent) => {
    const draft = read(chatId)
    write(chatId, { ...draft, photos: draft.photos.filter(({ msgid }) => msgid !== sent.msgid) })
    DraftStore.keep()
  })
  for (const { msgid } of photos) sending.delete(msgid)
}

/**
 * The text that the user types into a chat. At any moment it is either in the field or in the chat, whatever happens: a
 * refusal, a closed page, a reload. Photos that were chosen are kept as well until they are in the chat.
 */
export const chatDraft = {
  changes: new Subject<void>(),

  text: (chatId: string) => read(chatId).text,

  type: (chatId: string, text: string) => write(chatId, { ...read(chatId), text }),

  async send(to: ChatMembers) {
    const chatId = to.chat.username ?? ''
    const { text, leaving, photos } = read(chatId)
    if (!text) return
    const stamp = stampMessage()
    sending.add(stamp.msgid)
    write(chatId, { text: '', leaving: [...leaving, { msgid: stamp.msgid, text }], photos })
    DraftStore.keep()
    const msgid = await sendToChat(to, { msgtype: messageKinds.text, text }, stamp)
    sending.delete(stamp.msgid)
    settle(chatId, stamp.msgid, msgid !== undefined)
  },

  async sendPhotos(to: ChatMembers, chosen: readonly AlbumAsset[]) {
    const chatId = to.chat.username ?? ''
    const photos = chosen.map((photo) => ({ msgid: nextMessageId(), photo }))
    const draft = read(chatId)
    write(chatId, { ...draft, photos: [...draft.photos, ...photos] })
    DraftStore.keep()
    await sendKept(to, photos)
  },

  /** When the app starts: the same as `recover`, for all chats. */
  async recoverAll() {
    for (const thing of DraftStore.things(chatDraftOf(''))) {
      const chat = await ChatContactDao.findByUsername(thing.slice(chatDraftOf('').length))
      if (chat) await chatDraft.recover({ chat, members: await readMembers(chat) })
    }
  },

  /** Finds out what has become of texts whose window was closed while it sent them, and sends the photos that it had left. */
  async recover(to: ChatMembers) {
    const chatId = to.chat.username ?? ''
    const isLeft = ({ msgid }: { msgid: string }) => !sending.has(msgid)
    const photos = read(chatId).photos.filter(isLeft)
    if (photos.length > 0) attempt('chatDraft', () => sendKept(to, photos))
    for (const { msgid } of read(chatId).leaving.filter(isLeft)) {
      await attempt('chatDraft', async () => {
        const message = await ChatMessageDao.find(msgid)
        settle(chatId, msgid, message !== undefined)
      })
    }
  },
}

import { attempt } from '@/core/attempt'
import type { ChatStart, chatSession } from '@/im/chatSession'
import { AppGlobals } from '@/models/AppGlobals'
import { chatDraftOf, DraftStore } from '@/storage/DraftStore'
import { loadSurely } from './loadSurely'

let session: typeof chatSession | undefined

/** Connects the chat for the signed-in user. Its code is loaded only now: the first screen does not need it. */
export async function connectChat(start: ChatStart) {
  const user = AppGlobals.currentUser?.username
  if (user === undefined) return
  session = (await loadSurely(() => import('@/im/chatSession'))).chatSession
  if (AppGlobals.currentUser?.username !== user) return
  session.start(start)
  await attempt('connectChat', sendLeftPhotos)
}

/** Sends the photos that a closed window had left. Few starts need the code for it. */
async function sendLeftPhotos() {
  if (DraftStore.things(chatDraftOf('')).length === 0) return
  const { chatDraft } = await import('@/chat/conversation/chatDraft')
  await chatDraft.recoverAll()
}

export const closeChat = () => session?.end()

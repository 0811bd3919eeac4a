import type { ChatStart, chatSession } from '@/im/chatSession'
import { AppGlobals } from '@/models/AppGlobals'
import { loadSurely } from './loadSurely'

let session: typeof chatSession | undefined

/** Connects the chat for the signed-in user. Its code is loaded only now: the first screen does not need it. */
export async function connectChat(start: ChatStart) {
  const user = AppGlobals.currentUser?.username
  if (user === undefined) return
  session = (await loadSurely(() => import('@/im/chatSession'))).chatSession
  if (AppGlobals.currentUser?.username === user) session.start(start)
}

export const closeChat = () => session?.end()

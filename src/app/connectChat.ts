import { AppLogger } from '@/core/AppLogger'
import type { ChatStart, chatSession } from '@/im/chatSession'
import { AppGlobals } from '@/models/AppGlobals'

const pause = 5000

let session: typeof chatSession | undefined

/** Connects the chat for the signed-in user. Its code is loaded only now: the first screen does not need it. */
export async function connectChat(start: ChatStart) {
  const user = AppGlobals.currentUser?.username
  if (user === undefined) return
  try {
    session = (await import('@/im/chatSession')).chatSession
    if (AppGlobals.currentUser?.username === user) session.start(start)
  } catch (error) {
    // Try again: else no message would arrive before the next start of the app.
    AppLogger.warning(error, 'connectChat')
    setTimeout(connectChat, pause, start)
  }
}

export const closeChat = () => session?.end()

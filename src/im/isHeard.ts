import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatContactDao } from './database/ChatContactDao'
import { isSilenced } from './isSilenced'
import { PushMessage } from './PushService'

/** Whether a notification may show. Only this device knows which chats are muted, which users blocked, and what is switched off. */
export async function isHeard(payload: unknown): Promise<boolean> {
  try {
    const { port, id = '', sender = id, for_all } = PushMessage.fromJson(payload)
    const isComment = port === 'comment' && for_all !== '1'
    if (isComment && AppGlobals.notificationSettings?.notification_review === false) return false
    // `chat` is undefined for an order or an entry.
    const [chat, speaker] = await Promise.all([id, sender].map(ChatContactDao.findByUsername))
    return !chat?.disturb && !isSilenced(chat, speaker)
  } catch (error) {
    // Rather show one too many.
    AppLogger.warning(error, 'isHeard')
    return true
  }
}

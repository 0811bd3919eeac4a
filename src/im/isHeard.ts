import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatContactDao } from './database/ChatContactDao'
import { isSilenced } from './isSilenced'
import { PushMessage } from './PushService'

/** Whether a notification may show. Only this device knows whom its user has muted or blocked, and what he switched off. */
export async function isHeard(payload: unknown): Promise<boolean> {
  try {
    const { port, id = '', sender = id, for_all } = PushMessage.fromJson(payload)
    const isComment = port === 'comment' && for_all !== '1'
    if (isComment && AppGlobals.notificationSettings?.notification_review === false) return false
    // An order or an entry is no chat.
    const [chat, speaker] = await Promise.all([id, sender].map(ChatContactDao.findByUsername))
    return !chat?.disturb && !isSilenced(chat, speaker)
  } catch (error) {
    // Rather one too many.
    AppLogger.warning(error, 'isHeard')
    return true
  }
}

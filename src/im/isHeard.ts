import { AppLogger } from '@/core/AppLogger'
import { ChatContactDao } from './database/ChatContactDao'
import { PushMessage } from './PushService'

/** Whether a notification may show: not from a chat that the user has muted, or from somebody whom he has blocked. */
export async function isHeard(payload: unknown): Promise<boolean> {
  try {
    const { port, id = '' } = PushMessage.fromJson(payload)
    const chat = port === 'advice' || port === 'group' ? await ChatContactDao.findByUsername(id) : undefined
    return !chat?.disturb && !chat?.shield
  } catch (error) {
    // Rather one too many.
    AppLogger.warning(error, 'isHeard')
    return true
  }
}

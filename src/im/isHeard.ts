import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatContactDao } from './database/ChatContactDao'
import { PushMessage } from './PushService'

/** Whether a notification may show. Only this device knows whom its user has muted or blocked, and what he switched off. */
export async function isHeard(payload: unknown): Promise<boolean> {
  try {
    const { port, id = '' } = PushMessage.fromJson(payload)
    if (port === 'comment') return AppGlobals.notificationSettings?.notification_review !== false
    const chat = port === 'advice' || port === 'group' ? await ChatContactDao.findByUsername(id) : undefined
    return !chat?.disturb && !chat?.shield
  } catch (error) {
    // Rather one too many.
    AppLogger.warning(error, 'isHeard')
    return true
  }
}

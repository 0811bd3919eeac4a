import { expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { NotificationSettings } from '@/storage/SystemSettingsStore'
import { ChatContactDao } from './database/ChatContactDao'
import { isHeard } from './isHeard'

it('keeps notifications away that the user does not want', async () => {
  AppGlobals.notificationSettings = NotificationSettings.fromJson({ notification_review: false })
  await ChatContactDao.upsertAll([
    ChatConversation.of({ username: 'g1', user_type: '2', disturb: 1 }),
    ChatConversation.of({ username: '201', shield: 1 }),
    ChatConversation.of({ username: '202' }),
  ])
  const payloads = [
    { port: 'group', id: 'g1' },
    { port: 'advice', id: '201' },
    { port: 'advice', id: '202' },
    { port: 'advice', id: 'stranger' },
    { port: 'one', id: 'o1' },
    { port: 'comment', id: 'w1' },
  ]
  expect(await Promise.all(payloads.map(isHeard))).toEqual([false, false, true, true, true, false])
})

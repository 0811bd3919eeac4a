import { expect, it } from 'vitest'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatContactDao } from './database/ChatContactDao'
import { isHeard } from './isHeard'

it('keeps notifications of muted chats and blocked people away', async () => {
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
  ]
  expect(await Promise.all(payloads.map(isHeard))).toEqual([false, false, true, true, true])
})

/*
 * Runs `isHeard` on push payloads against real contact rows, which are written anew before each
 * test. The table covers muting and blocking, where the answer depends on the rows found for `id`
 * and `sender`. The last test covers the comment setting, which is checked before any row is read.
 */
import { beforeEach, expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { NotificationSettings } from '@/storage/SystemSettingsStore'
import { ChatContactDao } from './database/ChatContactDao'
import { isHeard } from './isHeard'

beforeEach(async () => {
  // `his` and `shoot` differ only in `role`, yet 201 is silenced in the first alone, which turns
  // on `chat.maker`.
  await ChatContactDao.upsertAll([
    ChatConversation.of({ username: 'g1', user_type: '2', disturb: 1 }),
    ChatConversation.of({ username: '201', shield: 1 }),
    ChatConversation.of({ username: '202' }),
    ChatConversation.of({ username: 'his', user_type: '2', members: '201,202' }),
    ChatConversation.of({ username: 'shoot', user_type: '2', members: '201,202', role: 'order' }),
  ])
})

// Without a `sender`, `id` serves as both chat and speaker. For `unknown yet` no chat is found, so
// the block on 201 decides alone.
it.each([
  [{ port: 'group', id: 'g1', sender: '202' }, false],
  [{ port: 'advice', id: '201' }, false],
  [{ port: 'advice', id: '202' }, true],
  [{ port: 'advice', id: 'stranger' }, true],
  [{ port: 'one', id: 'o1' }, true],
  [{ port: 'comment', id: 'w1', sender: '202' }, true],
  [{ port: 'comment', id: 'w1', sender: '201' }, false],
  [{ port: 'group', id: 'his', sender: '201' }, false],
  [{ port: 'group', id: 'his', sender: '202' }, true],
  [{ port: 'group', id: 'unknown yet', sender: '201' }, false],
  [{ port: 'group', id: 'shoot', sender: '201' }, true],
])('tells whether the user wants to hear of %o: %s', async (payload, isWanted) => {
  expect(await isHeard(payload)).toBe(isWanted)
})

it('shows no comments to a user who has switched them off', async () => {
  AppGlobals.notificationSettings = NotificationSettings.fromJson({ notification_review: false })
  // `w1` has no row, so only the setting can give false here.
  expect(await isHeard({ port: 'comment', id: 'w1' })).toBe(false)
  // A recommendation of the staff is not a comment.
  expect(await isHeard({ port: 'comment', id: 'w1', for_all: '1' })).toBe(true)
})

/*
 * Sends two pushes about the same order that differ only in status, so the status alone decides
 * whether the badge appears.
 */
import { expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { handlePushMessage } from './PushService'

it('calls a photographer to an order that lapses without his answer, and nobody to one that he waits for', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '201' })
  // A function, so that `poll` reads the current value at each try.
  const badge = () => AppGlobals.appEventBloc.badges.value[3]
  handlePushMessage({ username: '301', order_id: '1', status: '8' })
  expect(badge()).toBeUndefined()
  handlePushMessage({ username: '301', order_id: '1', status: '3' })
  await expect.poll(badge).toBe(1)
})

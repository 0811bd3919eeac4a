/*
 * Ends a push session with the request stubbed, and checks that the tags are cleared under the old
 * id before a new one replaces it.
 */
import { expect, it, vi } from 'vitest'
import { outside } from '@/platform/outside'
import { pushSdk } from '@/platform/pushSdk'
import { PushService } from './PushService'

it('gives the device a new id after a session, which the server may not know to be over', async () => {
  const ask = vi.spyOn(outside, 'ask').mockResolvedValue(undefined)
  // Read before `end`, which forgets it.
  const id = pushSdk.registerId()
  await PushService.end()
  expect(ask).toHaveBeenCalledWith('push/tags/', { register_id: id, tags: [] })
  expect(pushSdk.registerId()).not.toBe(id)
})

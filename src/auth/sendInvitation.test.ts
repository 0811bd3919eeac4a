/*
 * Checks with fake time that an invitation code whose first request stays unanswered is posted a
 * second time, unchanged, and not again once a reply has come.
 */
import { expect, it, vi } from 'vitest'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { sendInvitation } from './sendInvitation'

it('sends an invitation code until it is answered', async () => {
  vi.useFakeTimers()
  const post = vi
    .spyOn(ApiClient, 'post')
    .mockResolvedValueOnce(ApiResponse.unanswered())
    .mockResolvedValue(new ApiResponse('90'))
  const sent = sendInvitation('K2M9XR')
  await vi.runAllTimersAsync()
  await sent
  expect(post.mock.calls).toEqual(Array(2).fill(['/activity/register_code_v1/', { invite_code: 'K2M9XR' }]))
  vi.useRealTimers()
})

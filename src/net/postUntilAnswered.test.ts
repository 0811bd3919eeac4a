/*
 * Runs the retry loop against a spied `post` that goes unanswered once and then answers.
 */
import { expect, it, vi } from 'vitest'
import { ApiClient, ApiResponse } from './ApiClient'
import { postUntilAnswered } from './postUntilAnswered'

it('repeats a request until it is answered, and shows only the first failure', async () => {
  vi.useFakeTimers()
  const post = vi
    .spyOn(ApiClient, 'post')
    .mockResolvedValueOnce(ApiResponse.unanswered())
    .mockResolvedValue(new ApiResponse('90'))
  const sent = postUntilAnswered('/web/bind_registerid/', { register_id: '1' }, { toast: true })
  // Passes the five-second pause at once; awaiting `sent` first would hang, as the faked clock
  // stands still.
  await vi.runAllTimersAsync()
  await sent
  expect(post.mock.calls).toEqual(
    [true, false].map((toast) => ['/web/bind_registerid/', { register_id: '1' }, { toast }]),
  )
  vi.useRealTimers()
})

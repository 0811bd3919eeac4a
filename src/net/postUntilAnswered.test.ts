import { expect, it, vi } from 'vitest'
import { ApiClient, ApiResponse } from './ApiClient'
import { postUntilAnswered } from './postUntilAnswered'

it('repeats a request until it is answered', async () => {
  vi.useFakeTimers()
  const post = vi
    .spyOn(ApiClient, 'post')
    .mockResolvedValueOnce(ApiResponse.unanswered())
    .mockResolvedValue(new ApiResponse('90'))
  const sent = postUntilAnswered('/web/bind_registerid/', { register_id: '1' })
  await vi.runAllTimersAsync()
  await sent
  expect(post.mock.calls).toEqual(Array(2).fill(['/web/bind_registerid/', { register_id: '1' }]))
  vi.useRealTimers()
})

/*
 * Posts over an `XMLHttpRequest` with stubbed `send` and `abort`, and checks which time-out
 * message comes back.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { ApiClient } from './ApiClient'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it.each([
  { sent: 9, text: '请求超时~' },
  { sent: 10, text: '响应超时~' },
])('tells a time-out while sending from one while waiting: $sent of 10 bytes were sent', async ({ sent, text }) => {
  vi.useFakeTimers()
  const { prototype } = XMLHttpRequest
  vi.spyOn(prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
    setTimeout(() => this.upload.dispatchEvent(new ProgressEvent('progress', { loaded: sent, total: 10 })), 20_000)
  })
  // A real `abort` fires no event on a request that was never really sent.
  vi.spyOn(prototype, 'abort').mockImplementation(function (this: XMLHttpRequest) {
    this.dispatchEvent(new ProgressEvent('loadend'))
  })
  const answered = vi.fn()
  ApiClient.post('/usr/my_focus/', { username: '1' }).then(({ message }) => answered(message))
  // Progress at 20 s restarts the 30 s of patience, so the request ends at 50 s, not at 30 s.
  await vi.advanceTimersByTimeAsync(49_000)
  expect(answered).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(answered).toHaveBeenCalledExactlyOnceWith(text)
})

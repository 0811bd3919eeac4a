/*
 * Checks how the status box goes from its loading text to a result, and when it reports that
 * result. Fake time replaces the two seconds for which the result stays. The box is held in module
 * state, so after each test the code waits until it has left the document.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { LoadState, StatusDialog } from './StatusDialog'

const box = page.getByRole('status')
const loading = { text: '发布中...', state: LoadState.loading }
const succeeded = { text: '发布成功', state: LoadState.completed }

beforeAll(() => startTestPage())

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
})

afterEach(async () => {
  vi.useRealTimers()
  // Closing goes on after the timer has fired, since the element is removed only when its ending
  // animations have settled.
  await expect.element(box).not.toBeInTheDocument()
})

it.each([
  [succeeded, true],
  [{ text: '发布失败', state: LoadState.failed }, false],
])('shows %o for two seconds, then tells how the work ended', async (last, told) => {
  const onClosed = vi.fn()
  StatusDialog.show(loading, onClosed)
  StatusDialog.close(last)
  // 1900 ms is just short of the full time, so the text must still be there; the 100 ms further
  // down complete the 2000.
  vi.advanceTimersByTime(1900)
  await expect.element(box).toHaveTextContent(last.text)
  expect(onClosed).not.toHaveBeenCalled()
  vi.advanceTimersByTime(100)
  // One call with one argument: true for `completed`, false for `failed`.
  expect(onClosed.mock.calls).toEqual([[told]])
})

it('keeps only the result on screen when its page closes, and does not call `onClosed`', async () => {
  const onClosed = vi.fn()
  navigator.push(RouteTable.securityCenterPage)
  StatusDialog.show(loading, onClosed)
  await expect.element(box).toHaveTextContent(loading.text)
  // The work is still running, so the box has no result to keep and closes with the page.
  navigator.pop()
  await expect.element(box).not.toBeInTheDocument()

  navigator.push(RouteTable.securityCenterPage)
  StatusDialog.show(loading, onClosed)
  // Now the work is done before the page closes. The box therefore outlives the page until its
  // timer ends, but nobody waits for `onClosed` any more.
  StatusDialog.close(succeeded)
  navigator.pop()
  await expect.element(box).toHaveTextContent(succeeded.text)
  vi.advanceTimersByTime(2000)
  expect(onClosed).not.toHaveBeenCalled()
})

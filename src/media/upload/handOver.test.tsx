/*
 * Runs `handOver` against the shared queue with `addTask` and `taskById` replaced by spies, so no
 * upload takes place and each test dictates the outcome and the task's fate. Results are read from
 * localStorage and from the number of open pages, where 1 means that only the main page is left.
 * Fake timers step over the three seconds of the warning.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ProtocolType } from '@/models/ProtocolType'
import { DraftStore, workDraft } from '@/storage/DraftStore'
import { handOver } from './handOver'
import { UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

afterEach(() => vi.useRealTimers())

it('deletes the stored draft at once, unless the queue refuses the form', async () => {
  startTestPage()
  const add = vi.spyOn(UploadImageTaskManager.instance, 'addTask').mockResolvedValue(undefined)
  // Searches the values, not a key, so the test holds wherever the draft is kept.
  const stored = () => Object.values(localStorage).some((text) => text.includes('五月的风'))
  DraftStore.write(workDraft, { title: '五月的风' })
  DraftStore.keep()
  const request = { taskType: 'uploadOpus', sourceItems: [], finishParams: { works_id: '1' } } as const
  await handOver({ ...request, form: { draft: workDraft } })
  // A refused form makes `handOver` return before it touches the draft.
  expect(stored()).toBe(true)
  add.mockResolvedValue('startUpload')
  await handOver({ ...request, form: { draft: workDraft } })
  expect(stored()).toBe(false)
})

// The last column is the page count right after `handOver` and again three seconds later. [2, 1]
// closes after the warning, [1, 1] at once. [2, 2] stays open, because the delivery's task is gone
// or the application still waits its turn.
it.each([
  ['uploadRaw', 'startUpload', 'sending', [2, 1]],
  ['uploadRaw', 'startUpload', 'cancelled', [2, 2]],
  ['uploadRaw', 'addQueue', 'sending', [1, 1]],
  ['uploadIDCard', 'startUpload', 'sending', [2, 1]],
  ['uploadIDCard', 'addQueue', 'sending', [2, 2]],
] as const)(
  '%s, %s and %s: closes the page at once, after the warning, or not at all',
  async (taskType, outcome, fate, open) => {
    vi.useFakeTimers()
    startTestPage()
    const queue = UploadImageTaskManager.instance
    vi.spyOn(queue, 'addTask').mockResolvedValue(outcome)
    vi.spyOn(queue, 'taskById').mockReturnValue(fate === 'sending' ? new UploadImageTask('1', taskType, []) : undefined)
    navigator.push(RouteTable.protocolPage, { protocolType: ProtocolType.Camerist })
    await handOver({ taskType, sourceItems: [], finishParams: '7' } as never)
    const atOnce = navigator.pages.length
    // As long as the warning shows; the async form also lets pending promises settle.
    await vi.advanceTimersByTimeAsync(3000)
    expect([atOnce, navigator.pages.length]).toEqual(open)
  },
)

it.each([
  { event: 'begins', left: 1 },
  { event: 'is cancelled', left: 3 },
])('leaves $left pages when an application that has waited behind another upload $event', async ({ event, left }) => {
  vi.useFakeTimers()
  startTestPage()
  const queue = UploadImageTaskManager.instance
  const task = new UploadImageTask('1', 'uploadIDCard', [])
  vi.spyOn(queue, 'addTask').mockResolvedValue('addQueue')
  const find = vi.spyOn(queue, 'taskById').mockReturnValue(task)
  navigator.push(RouteTable.protocolPage, { protocolType: ProtocolType.Camerist })
  await handOver({ taskType: 'uploadIDCard', sourceItems: [], finishParams: {} })
  // The user reads the agreement meanwhile.
  navigator.push(RouteTable.protocolPage, { protocolType: ProtocolType.Camerist })
  await vi.advanceTimersByTimeAsync(3000)
  // Main page, form and agreement: 3, since waiting alone closes nothing.
  const before = navigator.pages.length
  if (event === 'begins') task.isRunning = true
  else find.mockReturnValue(undefined)
  // `handOver` looks at the task again only when the notifier emits, so the changes above go
  // unnoticed until this call.
  queue.notifier.next({})
  // Once begun, the warning runs its time and all pages above the main one close, 3 to 1. A
  // cancelled task shows no warning and leaves 3.
  await vi.advanceTimersByTimeAsync(3000)
  expect([before, navigator.pages.length]).toEqual([3, left])
})

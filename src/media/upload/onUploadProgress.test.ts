import { expect, it, vi } from 'vitest'
import { eventBus, WorksChangedEvent } from '@/core/eventBus'
import { showToast } from '@/platform/showToast'
import { onUploadProgress } from './onUploadProgress'
import { photo, startTestQueue } from './startTestQueue'

vi.mock('@/platform/showToast', () => ({ showToast: vi.fn() }))

it('tells the end of each task once, when the next one is already the current one', async () => {
  const { server, visitor, openApp } = await startTestQueue()
  const { queue } = openApp()
  queue.notifier.subscribe(onUploadProgress)
  const told: unknown[] = []
  vi.mocked(showToast).mockImplementation((text) => told.push([text, queue.currentTaskType]))
  eventBus.on(WorksChangedEvent).subscribe(() => told.push('works'))

  const { data: works_id } = await visitor.get('/works/get_worksid/')
  const order = server.store.tables.orders.all().find((one) => one.status === '10')?.id ?? ''
  const files = { sourceItems: [photo('a')] }
  await queue.addTask({ ...files, taskType: 'uploadOpus', finishParams: { works_id } })
  await queue.addTask({ ...files, taskType: 'uploadTruing', finishParams: order })
  const ends = [['发布作品成功', 'uploadTruing'], 'works', ['上传精修成功', undefined]]
  await vi.waitFor(() => expect(told).toEqual(ends))
})

/*
 * Checks what the user is told when uploads end. The first test sends two tasks through a real
 * queue to a test server and logs toasts and events in order; the second feeds the result of
 * `saveAlbum` straight into `onUploadProgress`.
 */
import { expect, it, vi } from 'vitest'
import { eventBus, WorksChangedEvent } from '@/core/eventBus'
import { saveToPhotos } from '@/platform/media/gallery'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { onUploadProgress } from './onUploadProgress'
import { saveAlbum } from './saveAlbum'
import { photo, startTestQueue } from './startTestQueue'

// Vitest hoists these mocks above the imports, so the code under test gets them too.
vi.mock('@/platform/showToast', () => ({ showToast: vi.fn() }))
vi.mock('@/platform/media/gallery', () => ({ saveToPhotos: vi.fn() }))

it('reports the end of each task once, when the next one is already the current one', async () => {
  const { server, visitor, openApp } = await startTestQueue()
  const { queue } = openApp()
  queue.notifier.subscribe(onUploadProgress)
  const told: unknown[] = []
  // Notes which task is current at the moment of the toast.
  vi.mocked(showToast).mockImplementation((text) => told.push([text, queue.currentTaskType]))
  eventBus.on(WorksChangedEvent).subscribe(() => told.push('works'))

  const { data: works_id } = await visitor.get('/works/get_worksid/')
  const order = server.store.tables.orders.all().find((one) => one.status === '10')?.id ?? ''
  const files = { sourceItems: [photo('a')] }
  await queue.addTask({ ...files, taskType: 'uploadOpus', finishParams: { works_id } })
  await queue.addTask({ ...files, taskType: 'uploadTruing', finishParams: order })
  // The toast precedes its event. By the first toast the second task is current, by the last none
  // is.
  const ends = [['发布作品成功', 'uploadTruing'], 'works', ['上传精修成功', undefined]]
  await vi.waitFor(() => expect(told).toEqual(ends))
})

it.each([
  ['saved', '下载照片完成，有1张已不存在'],
  ['cancelled', undefined],
] as const)('reports photos as saved only if they were: %s', async (outcome, text) => {
  // Drops the calls and the recorder left by the test above.
  vi.mocked(showToast).mockReset()
  vi.mocked(saveToPhotos).mockResolvedValue(outcome)
  vi.spyOn(photoLibrary, 'file').mockResolvedValue(new File(['a'], 'a.jpg'))
  // One photo of two is missing, so `data` is 1 against a `doneCount` of 2, which gives the
  // partial text.
  const data = await saveAlbum('双人半日', [photo('a'), undefined])
  onUploadProgress({ uploadState: 'finish', taskType: 'downloadData', doneCount: 2, data })
  expect(vi.mocked(showToast).mock.calls).toEqual(text ? [[text]] : [])
})

/*
 * Sends two forms through a real queue to a test server, one that it refuses and one that it
 * accepts, and follows the kept copies by the photos that `DraftStore` still needs.
 */
import { expect, it, vi } from 'vitest'
import { DraftStore } from '@/storage/DraftStore'
import { sentForms } from './sentForms'
import { photo, startTestQueue } from './startTestQueue'
import type { UploadImageTask } from './UploadImageTask'

it('restores a form that the server refuses, and keeps none that was published', async () => {
  const { visitor, openApp } = await startTestQueue()
  const { queue, told } = openApp()
  const publish = async (title: string, tags: string[]) => {
    const { data: works_id } = await visitor.get('/works/get_worksid/')
    DraftStore.write('work', { title, photos: [photo('a')] })
    const finishParams = { works_id, title, tags }
    await queue.addTask({
      taskType: 'uploadOpus',
      sourceItems: [photo('a')],
      finishParams,
      form: { title, draft: 'work' },
    })
    // Its page has closed.
    DraftStore.write('work', undefined)
  }
  // One tag of 21 characters, just over the limit of 20 that the refusal names.
  await publish('五月的风', ['好'.repeat(21)])
  await vi.waitFor(() => expect(told('error')).toMatchObject([{ message: '五月的风：标签不超过 20 字' }]))
  // The draft of the page is gone by now, so photo `a` is held only by the copy kept for the
  // refused task.
  expect(DraftStore.neededAssets()).toEqual(['a'])
  await publish('六月的风', [])
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))

  const [refused] = queue.tasks as UploadImageTask[]
  // The first call restores the draft and forgets the copy before it waits for the removal. The
  // second therefore finds no content and asks nothing.
  const giveBack = () => sentForms.giveBack(refused as UploadImageTask, (task) => queue.removeTask(task))
  // The user may open the form while the cancelled task is still being removed. Nothing newer is there that could be replaced.
  await Promise.all([giveBack(), giveBack()])
  expect(DraftStore.read('work')).toMatchObject({ title: '五月的风', photos: [{ id: 'a' }] })
  DraftStore.write('work', undefined)
  // With the restored draft deleted, an empty list proves that neither task has left a copy
  // behind.
  expect(DraftStore.neededAssets()).toEqual([])
})

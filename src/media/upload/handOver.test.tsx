import { expect, it, vi } from 'vitest'
import { startTestPage } from '@/core/startTestPage'
import { DraftStore, workDraft } from '@/storage/DraftStore'
import { handOver } from './handOver'
import { UploadImageTaskManager } from './UploadImageTaskManager'

it('leaves no draft behind for a crash to bring back, unless the queue has refused it', async () => {
  startTestPage()
  const add = vi.spyOn(UploadImageTaskManager.instance, 'addTask').mockResolvedValue(undefined)
  const stored = () => Object.values(localStorage).some((text) => text.includes('五月的风'))
  DraftStore.write(workDraft, { title: '五月的风' })
  DraftStore.keep()
  const request = { taskType: 'uploadOpus', sourceItems: [], finishParams: { works_id: '1' } } as const
  await handOver({ ...request, form: { draft: workDraft } })
  expect(stored()).toBe(true)
  add.mockResolvedValue('startUpload')
  await handOver({ ...request, form: { draft: workDraft } })
  expect(stored()).toBe(false)
})

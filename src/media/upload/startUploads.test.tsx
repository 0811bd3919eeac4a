/*
 * Plays two starts of the app in one page: the first stores the mark for unkept uploads, the
 * second finds it and shows the notice.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { databaseState } from '@/platform/database'
import { startUploads } from './startUploads'
import type { UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

it('tells the user at the next start that photos were lost with the page', async () => {
  startTestPage()
  const { instance } = UploadImageTaskManager
  const tasks = vi.spyOn(instance, 'tasks', 'get').mockReturnValue([])
  await startUploads()
  databaseState.next('memory')
  tasks.mockReturnValue([{} as UploadImageTask])
  // The mark is computed anew only when an event arrives, so the changed mock has no effect until
  // this one.
  instance.notifier.next({})
  const notice = page.getByText('上次没有发完的照片未能保留，请重新发布。')
  await expect.element(notice).not.toBeInTheDocument()
  await startUploads()
  await expect.element(notice).toBeVisible()
})

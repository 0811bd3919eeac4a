import { useSubject } from '@/core/useSubject'
import type { QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

/** What is on its way for an order or a series, or waits for it. That of another is none of its pages' business. */
export const findUpload = (taskType: QVUploadImageTaskType, subject: string | undefined): UploadImageTask | undefined =>
  UploadImageTaskManager.instance.tasks.find((task) => task.taskType === taskType && task.subject === subject)

export function useUpload(taskType: QVUploadImageTaskType, subject: string | undefined): UploadImageTask | undefined {
  const find = () => findUpload(taskType, subject)
  // Draws anew with each photo that has arrived, not with each part of one.
  useSubject(
    UploadImageTaskManager.instance.notifier,
    () => `${find()?.id} ${find()?.counts.doneCount} ${find()?.isRefused}`,
  )
  return find()
}

/** What was refused is not on its way: its writer has to get to the page where he can change it. */
export const useIsSending = (taskType: QVUploadImageTaskType, subject: string | undefined): boolean =>
  useUpload(taskType, subject)?.isRefused === false

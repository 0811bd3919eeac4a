import { useSubject } from '@/core/useSubject'
import type { QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

/** The upload task of this order or series, also one that waits or was refused. */
export const findUpload = (taskType: QVUploadImageTaskType, subject: string | undefined): UploadImageTask | undefined =>
  UploadImageTaskManager.instance.tasks.find((task) => task.taskType === taskType && task.subject === subject)

export function useUpload(taskType: QVUploadImageTaskType, subject: string | undefined): UploadImageTask | undefined {
  const find = () => findUpload(taskType, subject)
  // Redraws after each uploaded photo, not at each progress event.
  useSubject(
    UploadImageTaskManager.instance.notifier,
    () => `${find()?.id} ${find()?.counts.doneCount} ${find()?.fault?.kind}`,
  )
  return find()
}

/** False for a refused upload, too: its page must open, so that the user can change it. */
export const useIsSending = (taskType: QVUploadImageTaskType, subject: string | undefined): boolean =>
  useUpload(taskType, subject)?.isRefused === false

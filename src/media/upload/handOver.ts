import { filter, firstValueFrom, map } from 'rxjs'
import { eventBus, UploadTaskAddedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { orderTypes } from './ImageUploadService'
import type { UploadRequest } from './planSteps'
import type { QVUploadImageTaskType } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'
import { showUploadWarning } from './UploadWarningSheet'

/** The message at the start of a background upload. Edits and copies of series need none: they show in the photographer's list. */
function tellBeginning(taskType: QVUploadImageTaskType, isQueued: boolean) {
  if (taskType === 'uploadOpus') showToast('正在上传作品,请稍后')
  else if (taskType !== 'editSeries' && taskType !== 'copySeries')
    showToast(isQueued ? '已添加到上传任务列表，请等待上传' : '发布中')
}

/**
 * Hands a form to the upload queue and closes all pages above the main one. A work closes only its own page: it may have been opened
 * from the page of a circle. Returns false if the queue refuses the form: the user has been told, and the form stays as it is.
 *
 *     await handOver({ taskType: 'uploadOpus', sourceItems: images, finishParams: work })
 */
export async function handOver<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): Promise<boolean> {
  const { taskType } = request
  const isApplication = taskType === 'uploadIDCard'
  const form = navigator.top?.settings
  // What the user has opened above an application meanwhile closes with it.
  const isHere = isApplication ? () => navigator.pages.some((page) => page === form) : rememberPlace()
  const queue = UploadImageTaskManager.instance
  const outcome = await queue.addTask(request)
  if (!outcome) return false
  // Deleted now, not when the page has closed: after a crash in between, the user would find the draft and publish it twice.
  if (request.form?.draft) DraftStore.write(request.form.draft, undefined)
  DraftStore.keep()
  const closePages = () => {
    if (!isHere()) return
    if (taskType === 'uploadOpus') navigator.pop()
    else navigator.popToMain()
    if (taskType === 'evaluation') eventBus.fire(new UploadTaskAddedEvent())
  }
  const warn = () =>
    showUploadWarning(() => {
      const task = queue.taskById(taskType)
      // If the delivery was cancelled or has failed meanwhile, its page stays open, so that the photographer can change it.
      if (isApplication || (task && !task.fault)) closePages()
    })
  if (outcome === 'startUpload' && (orderTypes.includes(taskType) || isApplication)) {
    warn()
    return true
  }
  // The application's form stays open until its upload begins.
  if (isApplication) hasBegun(taskType).then((isSending) => isSending && isHere() && warn())
  else closePages()
  tellBeginning(taskType, outcome === 'addQueue')
  return true
}

/** Resolves with true once the task of this kind no longer waits behind others, and with undefined if it was cancelled before. */
const hasBegun = (taskType: QVUploadImageTaskType) => {
  const { instance } = UploadImageTaskManager
  const isRunning = instance.notifier.pipe(map(() => instance.taskById(taskType)?.isRunning))
  return firstValueFrom(isRunning.pipe(filter((state) => state !== false)))
}

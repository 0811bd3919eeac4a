import { eventBus, UploadTaskAddedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import type { UploadRequest } from './planSteps'
import { orderTypes, type QVUploadImageTaskType } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'
import { showUploadWarning } from './UploadWarningSheet'

/** What is said when photos leave that nobody has to wait for. The edit or copy of a series shows in its writer's list. */
function tellBeginning(taskType: QVUploadImageTaskType, isQueued: boolean) {
  if (taskType === 'uploadOpus') showToast('正在上传作品,请稍后')
  else if (taskType !== 'editSeries' && taskType !== 'copySeries')
    showToast(isQueued ? '已添加到上传任务列表，请等待上传' : '发布中')
}

/**
 * Gives what a form holds to the queue and closes its pages, down to the main one; of a work only its own: it may have been written for
 * the circle below. False: it was refused, the person knows, and the form stays as it is.
 *
 *     await handOver({ taskType: 'uploadOpus', sourceItems: images, finishParams: work })
 */
export async function handOver<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): Promise<boolean> {
  const { taskType } = request
  const isHere = rememberPlace()
  const queue = UploadImageTaskManager.instance
  const outcome = await queue.addTask(request)
  if (!outcome) return false
  // Its page writes nothing more, but slides out first: after a crash meanwhile, the draft would be published again.
  if (request.form?.draft) DraftStore.write(request.form.draft, undefined)
  DraftStore.keep()
  const isApplication = taskType === 'uploadIDCard'
  const closePages = () => {
    if (!isHere()) return
    if (taskType === 'uploadOpus') navigator.pop()
    else navigator.popToMain()
    if (taskType === 'evaluation') eventBus.fire(new UploadTaskAddedEvent())
  }
  if (outcome === 'startUpload' && (orderTypes.includes(taskType) || isApplication)) {
    showUploadWarning(() => {
      const task = queue.taskById(taskType)
      // A delivery that was cancelled or has failed meanwhile can be changed where it was made.
      if (isApplication || (task && !task.fault)) closePages()
    })
    return true
  }
  // The application's form stays open until its upload begins.
  if (!isApplication) closePages()
  tellBeginning(taskType, outcome === 'addQueue')
  return true
}

import { eventBus, UploadTaskAddedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import type { UploadRequest } from './planSteps'
import { orderTypes, type QVUploadImageTaskType } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'
import { showUploadWarning } from './UploadWarningSheet'

/** What is said when photos begin to leave. Whoever sends others is asked to stay. */
const beginnings: Partial<Record<QVUploadImageTaskType, string>> = {
  uploadOpus: '正在上传作品,请稍后',
  evaluation: '发布中',
}

/**
 * Gives what a form holds to the queue and closes its pages, down to the main one; of a work only its own: it may have been written for
 * the circle below. False: it was refused, the person knows, and the form stays as it is.
 *
 *     await handOver({ taskType: 'uploadOpus', sourceItems: images, finishParams: work })
 */
export async function handOver<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): Promise<boolean> {
  const isHere = rememberPlace()
  const outcome = await UploadImageTaskManager.instance.addTask(request)
  if (!outcome) return false
  // Its page writes nothing more, but slides out first: after a crash meanwhile, the draft would be published again.
  if (request.form?.draft) DraftStore.write(request.form.draft, undefined)
  DraftStore.keep()
  if (isHere()) {
    if (request.taskType === 'uploadOpus') navigator.pop()
    else navigator.popToMain()
    const areOfOrder = orderTypes.includes(request.taskType)
    if (areOfOrder || request.taskType === 'evaluation') eventBus.fire(new UploadTaskAddedEvent(areOfOrder))
  }
  const beginning = outcome === 'addQueue' ? '已添加到上传任务列表，请等待上传' : beginnings[request.taskType]
  if (beginning) showToast(beginning)
  else showUploadWarning()
  return true
}

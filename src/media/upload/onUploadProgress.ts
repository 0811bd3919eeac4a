import { attempt } from '@/core/attempt'
import {
  eventBus,
  OrderChangedEvent,
  OrderPhotosChangedEvent,
  SeriesChangedEvent,
  WorksChangedEvent,
} from '@/core/eventBus'
import { showToast } from '@/platform/showToast'
import { dropApplication } from './dropApplication'
import { uploadKinds } from './ImageUploadService'
import type { QVUploadImageTaskType, UploadImageTaskProgress } from './UploadImageTask'

/** What the user reads when a task is done, the event that makes lists load anew, and what to clean up. */
const endings: {
  readonly [Type in QVUploadImageTaskType]: { text?: string; event?: new () => object; tidy?: () => Promise<void> }
} = {
  uploadRaw: { text: '上传原片成功', event: OrderPhotosChangedEvent },
  uploadTruing: { text: '上传精修成功', event: OrderPhotosChangedEvent },
  uploadOpus: { text: '发布作品成功', event: WorksChangedEvent },
  uploadPhotoPackages: { text: '上传摄影服务成功' },
  uploadIDCard: { text: '上传审核资料成功', tidy: dropApplication },
  dropIDCard: {},
  downloadData: {},
  editSeries: { text: '编辑摄影服务成功', event: SeriesChangedEvent },
  copySeries: { text: '复制摄影服务成功', event: SeriesChangedEvent },
  evaluation: { text: '评价发布成功', event: OrderChangedEvent },
  publishSeries: {},
}

/** `data`: how many photos the server no longer had. A user who has declined to save them needs no message. */
function downloadText({ data, doneCount }: UploadImageTaskProgress): string | undefined {
  if (data === 'cancelled') return undefined
  if (data && data === doneCount) return '照片都已不存在'
  return data ? `下载照片完成，有${data}张已不存在` : '下载照片完成'
}

/** Shows the outcome of every upload: the page that added the task has often closed by then. */
export function onUploadProgress(progress: UploadImageTaskProgress) {
  const { uploadState, taskType, message, isRepeated } = progress
  if (!taskType || uploadKinds[taskType].isQuiet) return
  if (uploadState === 'error' && !isRepeated) {
    showToast(message || (taskType === 'downloadData' ? '下载失败' : '上传失败，请重新上传'))
  }
  if (uploadState !== 'finish') return
  const { text, event: Changed, tidy } = endings[taskType]
  const ending = taskType === 'downloadData' ? downloadText(progress) : text
  if (ending) showToast(ending)
  if (Changed) eventBus.fire(new Changed())
  if (tidy) attempt('onUploadProgress', tidy)
}

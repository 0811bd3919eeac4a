import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { SeriesType } from '@/models/SeriesType'
import { showToast } from '@/platform/showToast'

/** What is still being sent may be the very series that somebody wants to open. */
export function isSending(): boolean {
  const isBusy = UploadImageTaskManager.instance.hasNonOrderTask
  if (isBusy) showToast('您当前有上传任务,请稍后再试')
  return isBusy
}

/** As long as an edit is being sent, the server has the old series: to save that again would undo it. */
export function editSeries(spu_id: string | undefined) {
  if (!isSending()) navigator.push(RouteTable.editSeriesPage, { series_type: SeriesType.Edit, spu_id })
}

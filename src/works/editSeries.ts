import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sentForms } from '@/media/upload/sentForms'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { findUpload } from '@/media/upload/useUpload'
import { SeriesType } from '@/models/SeriesType'
import { showToast } from '@/platform/showToast'

/**
 * True while anything but photos of orders is being uploaded, and the user is told to wait: it may be the very series that is to be
 * opened.
 */
export function refuseWhileSending(): boolean {
  const isBusy = UploadImageTaskManager.instance.hasNonOrderTask
  if (isBusy) showToast('您当前有上传任务,请稍后再试')
  return isBusy
}

/**
 * As long as an edit is being sent, the server has the old series: to save that again would undo it. One that was refused comes back
 * with all that was written.
 */
export function editSeries(spu_id: string | undefined) {
  if (refuseWhileSending()) return
  const refused = findUpload('editSeries', spu_id)
  if (refused) sentForms.giveBack(refused, (task) => UploadImageTaskManager.instance.removeTask(task))
  else navigator.push(RouteTable.editSeriesPage, { series_type: SeriesType.Edit, spu_id })
}

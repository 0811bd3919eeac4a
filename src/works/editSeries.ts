import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sentForms } from '@/media/upload/sentForms'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { findUpload } from '@/media/upload/useUpload'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { showToast } from '@/platform/showToast'

const tellToWait = () => showToast('您当前有上传任务,请稍后再试')

/** True while anything but photos of orders is being uploaded, and the user is told to wait: it may be photos of the new series. */
export function refuseWhileSending(): boolean {
  const isBusy = UploadImageTaskManager.instance.hasNonOrderTask
  if (isBusy) tellToWait()
  return isBusy
}

/**
 * As long as an edit of this series is being sent, the server has the old one: to save that again would undo it. An edit that was
 * refused comes back with all that was written.
 */
export function editSeries(spu_id: string | undefined) {
  const upload = findUpload('editSeries', spu_id)
  if (upload?.isRefused) sentForms.giveBack(upload, (task) => UploadImageTaskManager.instance.removeTask(task))
  else if (upload) tellToWait()
  else {
    const { username } = AppGlobals.currentUser ?? {}
    navigator.push(RouteTable.editSeriesPage, { series_type: SeriesType.Edit, spu_id, username })
  }
}

import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { nonOrderTypes } from '@/media/upload/ImageUploadService'
import { sentForms } from '@/media/upload/sentForms'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { findUpload } from '@/media/upload/useUpload'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { showToast } from '@/platform/showToast'

const tellToWait = () => showToast('您当前有上传任务,请稍后再试')

/** Tells the user to wait, and returns true, while any upload but an order's photos is under way: it may belong to a new series. */
export function refuseWhileSending(): boolean {
  const isBusy = UploadImageTaskManager.instance.isSending(...nonOrderTypes)
  if (isBusy) tellToWait()
  return isBusy
}

/**
 * Opens the editor of a series, but not while an earlier edit is being uploaded: the server still has the old version, and saving that
 * again would undo the edit. An edit that was refused opens again with everything that was written.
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

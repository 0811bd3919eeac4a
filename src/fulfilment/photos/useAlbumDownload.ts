import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { useUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { requestMediaPermission } from '@/platform/media/gallery'

const taskType = 'downloadData'

/** The album of an order on its way to the phone. It goes on without the page that began it. */
export function useAlbumDownload(order: OrderDetail) {
  const { order_id = '', package_title = '', begin_datetime } = order
  const isDownloading = useUpload(taskType, order.order_id) !== undefined

  /** False when there is nothing to save, or something is in the way that the person has been told of. */
  const download = async (photos: readonly UploadedImage[]): Promise<boolean> => {
    if (photos.length === 0 || !(await requestMediaPermission())) return false
    const day = formatChineseDate(begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY) ?? ''
    const finishParams = { order_id, archive: `${package_title} ${day}`.trim() || order_id }
    return (
      (await UploadImageTaskManager.instance.addTask({ taskType, sourceItems: photos, finishParams })) !== undefined
    )
  }
  return { isDownloading, download }
}

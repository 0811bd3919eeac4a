import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { useUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { requestMediaPermission } from '@/platform/media/gallery'

const taskType = 'downloadData'

/** Downloads the album of an order. The download goes on after the page has closed. */
export function useAlbumDownload(order: OrderDetail) {
  const { order_id = '', package_title = '', begin_datetime } = order
  const isDownloading = useUpload(taskType, order.order_id) !== undefined

  /** False if there is nothing to save, or if it cannot begin, which the user has been told. */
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

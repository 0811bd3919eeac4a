import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { useSubject } from '@/core/useSubject'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { requestMediaPermission } from '@/platform/media/gallery'

const taskType = 'downloadData'
const queue = UploadImageTaskManager.instance

/** The album of an order on its way to the phone. It goes on without the page that began it. */
export function useAlbumDownload({ order_id = '', package_title = '', begin_datetime }: OrderDetail) {
  const isDownloading = useSubject(queue.notifier, () => queue.taskById(taskType)?.orderId === order_id)

  /** False when there is nothing to save, or something is in the way that the person has been told of. */
  const download = async (photos: readonly UploadedImage[]): Promise<boolean> => {
    if (photos.length === 0 || !(await requestMediaPermission())) return false
    const day = formatChineseDate(begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY) ?? ''
    const finishParams = { order_id, archive: `${package_title} ${day}`.trim() || order_id }
    return (await queue.addTask({ taskType, sourceItems: photos, finishParams })) !== undefined
  }
  return { isDownloading, download }
}

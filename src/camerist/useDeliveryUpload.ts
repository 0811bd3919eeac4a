import { useSubject } from '@/core/useSubject'
import type { UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { OrderDetail } from '@/models/OrderDetail'

/** The photos of this order that are on their way, or wait for it. Another order's are none of its pages' business. */
export function useDeliveryUpload(
  { order_id }: OrderDetail,
  taskType: 'uploadRaw' | 'uploadTruing',
): UploadImageTask | undefined {
  const queue = UploadImageTaskManager.instance
  const find = () => queue.tasks.find((task) => task.taskType === taskType && task.orderId === order_id)
  // Draws anew with each photo that has arrived, not with each part of one.
  useSubject(queue.notifier, () => `${find()?.id} ${find()?.counts.doneCount}`)
  return find()
}

import { useSubject } from '@/core/useSubject'
import type { OrderDetail } from '@/models/OrderDetail'
import type { QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

/** What is on its way for this order, or waits for it. Another order's is none of its pages' business. */
export function useOrderUpload(
  { order_id }: OrderDetail,
  taskType: QVUploadImageTaskType,
): UploadImageTask | undefined {
  const queue = UploadImageTaskManager.instance
  const find = () => queue.tasks.find((task) => task.taskType === taskType && task.orderId === order_id)
  // Draws anew with each photo that has arrived, not with each part of one.
  useSubject(queue.notifier, () => `${find()?.id} ${find()?.counts.doneCount}`)
  return find()
}

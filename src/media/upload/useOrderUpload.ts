import { useSubject } from '@/core/useSubject'
import type { OrderDetail } from '@/models/OrderDetail'
import type { QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

const queue = UploadImageTaskManager.instance

/** What is on its way for this order, or waits for it. Another order's is none of its pages' business. */
export const findOrderUpload = (
  { order_id }: Pick<OrderDetail, 'order_id'>,
  taskType: QVUploadImageTaskType,
): UploadImageTask | undefined => queue.tasks.find((task) => task.taskType === taskType && task.orderId === order_id)

export function useOrderUpload(order: OrderDetail, taskType: QVUploadImageTaskType): UploadImageTask | undefined {
  const find = () => findOrderUpload(order, taskType)
  // Draws anew with each photo that has arrived, not with each part of one.
  useSubject(queue.notifier, () => `${find()?.id} ${find()?.counts.doneCount} ${find()?.isRefused}`)
  return find()
}

/** What was refused is not on its way: its writer has to get to the page where he can change it. */
export const useIsSending = (order: OrderDetail, taskType: QVUploadImageTaskType): boolean =>
  useOrderUpload(order, taskType)?.isRefused === false

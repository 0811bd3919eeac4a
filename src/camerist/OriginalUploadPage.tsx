/*
 * Lets the photographer mark photos in a grid and sends the whole list as an 'uploadRaw' upload of
 * the order. The state of that upload, looked up by the order's id, drives both the frame and the
 * grid: once it exists, marks are no longer saved and the grid shows its progress.
 */
import { takingUnedited } from '@/agreed/OrderStatus'
import { handOver } from '@/media/upload/handOver'
import { useUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { useOrder } from '@/orders/useOrder'
import { DeliveryPage } from './DeliveryPage'
import { UploadMediaPickerGrid } from './UploadMediaPickerGrid'
import { deliveryForm, keepDelivery } from './useDeliveryDraft'

interface OriginalUploadPageProps {
  order: OrderDetail
  photos: UploadedImage[]
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/cameramanUploadWidget': OriginalUploadPageProps
  }
}

/** The photographer marks which of the picked unedited photos to recommend for retouching, then sends them all. */
export function OriginalUploadPage({ order: given, photos }: OriginalUploadPageProps) {
  const { order } = useOrder(given, { statuses: takingUnedited })
  const { order_id = '', refinement_numbers = '' } = order
  const task = useUpload('uploadRaw', order.order_id)
  // Marking does not filter anything: `sourceItems` is the complete list. The server call at the
  // end needs only the order's id.
  const send = () => {
    const form = deliveryForm(order, 'uploadRaw')
    return handOver({ taskType: 'uploadRaw', sourceItems: photos, finishParams: order_id, form })
  }
  // The limit equals the number of photos already there, for example 12 for 12 photos. The number
  // of recommendations appears in the title only and is not enforced here.
  return (
    <DeliveryPage title="原片" taskType="uploadRaw" task={task} buttonWidth={123} leadsToMain onTap={send}>
      <UploadMediaPickerGrid
        section={{
          type: 'image',
          title: `请帮客人选择${refinement_numbers}张摄影师推荐`,
          addText: '',
          limit: photos.length,
          items: photos,
        }}
        onSelected={task ? undefined : () => keepDelivery(order, 'uploadRaw', photos)}
        uploadedCount={task?.counts.imageCount ?? 0}
      />
    </DeliveryPage>
  )
}

import { useEffect, useState } from 'react'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { restoreDraft } from '@/media/restoreDraft'
import type { UploadImageTask } from '@/media/upload/UploadImageTask'
import { listOf, recordOf, text } from '@/models/decodeRecord'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'
import { usePageDraft } from '@/storage/usePageDraft'

/** The photos that a photographer has picked for an order, and the ids of the marked ones. */
class DeliveryDraft extends recordOf({ photos: listOf(draftPhoto), marked: listOf(text) }) {}

/** Each kind has a draft of its own: after the order has moved on, unedited photos must not reappear among the refined ones. */
type DeliveryKind = 'uploadRaw' | 'uploadTruing'

const draftOf = ({ order_id }: OrderDetail, kind: DeliveryKind) => `${kind} ${order_id}`

/** The form to restore if the photos cannot be sent. */
export const deliveryForm = (order: OrderDetail, kind: DeliveryKind) => ({
  title: [order.nickname, order.package_title].filter(Boolean).join(' '),
  draft: draftOf(order, kind),
})

export function keepDelivery(order: OrderDetail, kind: DeliveryKind, images: readonly UploadedImage[]) {
  const marked = assetsOf(images.filter(({ selected }) => selected)).map(({ id }) => id)
  DraftStore.write(draftOf(order, kind), { photos: assetsOf(images), marked })
}

/**
 * The photos and clips that are being picked, and the function that changes them. They are restored after a reload, and after a failed
 * upload. Until then, and while they are being sent, there is no such function: what the user picked would replace the restored ones.
 */
export function useDeliveryDraft(order: OrderDetail, kind: DeliveryKind, task: UploadImageTask | undefined) {
  const thing = draftOf(order, kind)
  const [images, setImages] = useState<UploadedImage[]>([])
  const [isRestored, setRestored] = useState(false)
  usePageDraft(thing)
  const isSending = task !== undefined
  useEffect(() => {
    if (isSending) return
    restoreDraft<DeliveryDraft>(thing, DeliveryDraft).then(({ photos = [], marked = [] }) => {
      const records = recordsFromAssets(photos)
      for (const image of records) image.selected = marked.includes(image.pickedAsset?.id ?? '')
      setImages((picked) => (picked.length > 0 ? picked : records))
      setRestored(true)
    })
    return () => setRestored(false)
  }, [thing, isSending])
  const change = (next: UploadedImage[]) => {
    setImages(next)
    keepDelivery(order, kind, next)
  }
  return [images, isRestored && !isSending ? change : undefined] as const
}

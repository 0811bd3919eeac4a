/*
 * Lays out one delivery from top to bottom: a banner for customers, the count line, the deadline,
 * then a section for photos and one for clips, each left out when its list is empty. It keeps no
 * state: the records come in through `delivery`, and title taps and deletions go out through the
 * callbacks. The first section shown carries the title tap, so the clips' title takes one only
 * when there are no photos.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { OrderDeadline } from '@/fulfilment/order/OrderDeadline'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import type { VideoInfo } from '@/models/VideoInfo'
import { ShareRebateBanner } from '@/share/ShareRebateBanner'
import styles from './DeliveryView.module.css'
import type { Delivery } from './GatherRefineBloc'
import { PhotoGroupSection } from './PhotoGroupSection'

interface DeliveryViewProps {
  order: OrderDetail
  delivery: Delivery
  isCustomer: boolean
  /** Opens the album. */
  onTitleTap?: () => void
  onDelete?: (item: UploadedImage | VideoInfo) => void
}

/** The refined photos and clips of an order. */
export function DeliveryView({ order, delivery, isCustomer, onTitleTap, onDelete }: DeliveryViewProps) {
  const { photos, clips } = delivery
  // `PhotoGroupSection` counts within the photos it was given, and it gets no clips here, so its
  // index fits `photos` directly: a tap on the third tile gives 2.
  const preview = (index: number) => openPicturePreview(photos, index, { showName: true })
  return (
    <>
      {isCustomer && <ShareRebateBanner onTap={() => navigator.push(RouteTable.homeInvitationActivityPage, {})} />}
      <p className={styles.summary}>{delivery.summaryText}</p>
      <div className={styles.deadline}>
        <OrderDeadline order={order} isCustomer={isCustomer} />
      </div>
      {photos.length > 0 && (
        <PhotoGroupSection
          title="静态图片"
          items={photos}
          onTitleTap={onTitleTap}
          onPhotoTap={preview}
          onDelete={onDelete}
        />
      )}
      {clips.length > 0 && (
        <PhotoGroupSection
          title="视频花絮"
          items={clips}
          onTitleTap={photos.length === 0 ? onTitleTap : undefined}
          onPhotoTap={() => {}}
          onDelete={onDelete}
        />
      )}
    </>
  )
}

import { useState } from 'react'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { OrderDeadline } from '@/fulfilment/order/OrderDeadline'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import type { VideoInfo } from '@/models/VideoInfo'
import { ShareRebateBanner } from '@/share/ShareRebateBanner'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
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

/** What has been delivered. Its customer is received by the first photo, large, before he sees the others. */
export function DeliveryView({ order, delivery, isCustomer, onTitleTap, onDelete }: DeliveryViewProps) {
  const { photos, clips } = delivery
  const summaryText = delivery.summaryFor(order)
  const [cover] = photos
  const preview = (index: number) => openPicturePreview(photos, index, { showName: true })
  return (
    <>
      {isCustomer && (
        <ShareRebateBanner onTap={() => navigator.push(RouteTable.homeInvitationActivityPage, { index: 1 })} />
      )}
      {isCustomer && cover ? (
        <AlbumCover photo={cover} order={order} text={summaryText} onTap={() => preview(0)} />
      ) : (
        <p className={styles.summary}>{summaryText}</p>
      )}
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

interface AlbumCoverProps {
  photo: UploadedImage
  order: OrderDetail
  text: string
  onTap: () => void
}

/** Nothing moves before the picture is there: it is to be seen as a whole. */
function AlbumCover({ photo, order, text, onTap }: AlbumCoverProps) {
  const [isThere, setIsThere] = useState(false)
  return (
    <DebouncedTapArea
      className={styles.cover}
      data-there={isThere || undefined}
      aria-label={`${text.trim()}，查看大图`}
      onTap={onTap}
    >
      <span className={styles.picture}>
        <NetworkImageView
          address={photo.img_url}
          imageType={QVImageType.nomal}
          width={375}
          height={440}
          onSettled={() => setIsThere(true)}
        />
      </span>
      <span className={styles.words}>
        <b>{order.package_title}</b>
        <span>{formatChineseDate(order.begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</span>
        <span className={styles.counts}>{text}</span>
      </span>
    </DebouncedTapArea>
  )
}

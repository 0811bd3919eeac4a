/*
 * Draws an order in two forms: as a plan with picture, date and status, and as the square cover of
 * its album. Both leave the tap to the caller. The plan card also follows the upload of the
 * customer's rating, found by the task type "evaluation" and the order's id, so the badge and the
 * notice of a refused upload speak of the same task.
 */
import { useId } from 'react'
import { OrderStatus } from '@/agreed/OrderStatus'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { RefusedUpload } from '@/media/upload/TransferStatusView'
import { useIsSending } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { TappableBox } from '@/ui/visual/TappableBox'
import styles from './CustomerPlanCard.module.css'
import { orderPlaceText } from './OrderListCard'
import { orderStatusLabel } from './orderStatusText'

/**
 * The delete button needs both a called-off order and `onDelete`; a list that leaves the callback
 * out never offers it.
 */
interface CustomerPlanCardProps {
  order: OrderDetail
  onTap: () => void
  /** Deletes a cancelled order. */
  onDelete?: () => void
}

/** An order in the customer's lists. */
export function CustomerPlanCard({ order, onTap, onDelete }: CustomerPlanCardProps) {
  // Many cards share a page, so each title needs an id of its own to name its card.
  const titleId = useId()
  const { status, title, photo, begin_datetime } = order
  return (
    <TappableBox className={styles.plan} labelId={titleId} onTap={onTap}>
      <span className={styles.picture}>
        <NetworkImageView address={order.firstImageUrl} width={343} height={229} borderRadius={10} />
        <span className={styles.face}>
          <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={38} />
        </span>
      </span>
      <h3 id={titleId}>{title}</h3>
      <time>{formatChineseDate(begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</time>
      <div className={styles.status}>
        <StatusBadge order={order} />
        {status === OrderStatus.calledOff && onDelete && (
          <DebouncedTapArea data-small aria-label="删除" onTap={onDelete}>
            <img src={AppImages.orderDelete} alt="" />
          </DebouncedTapArea>
        )}
      </div>
      <RefusedUpload taskType="evaluation" subject={order.order_id} />
    </TappableBox>
  )
}

/**
 * While a rating is being sent, the order still has the status `toRate`. The badge then says so
 * instead of asking for a rating again, but keeps the colour of the status.
 */
function StatusBadge({ order }: { order: OrderDetail }) {
  const { status } = order
  // Asked for every status, because a hook may not be called conditionally.
  const isSending = useIsSending('evaluation', order.order_id)
  const { text, color } = orderStatusLabel(status)
  return (
    <span className={styles.badge} style={{ backgroundColor: color }}>
      {status === OrderStatus.toRate && isSending ? '评价发布中' : text}
    </span>
  )
}

interface RefinedAlbumCardProps {
  order: OrderDetail
  /** In px of the design. */
  width: number
  onTap: () => void
}

/** The album of an order, with its first refined photo as the cover. */
export function RefinedAlbumCard({ order, width, onTap }: RefinedAlbumCardProps) {
  // The same `width` sizes the box and both sides of the picture, which keeps the cover square.
  return (
    <DebouncedTapArea className={styles.album} style={{ width: rem(width) }} onTap={onTap}>
      <NetworkImageView address={order.firstRefinedImageUrl} width={width} height={width} />
      <b>{order.package_title}</b>
      <small>
        {orderPlaceText(order)}/{order.shootMonthText}
      </small>
    </DebouncedTapArea>
  )
}

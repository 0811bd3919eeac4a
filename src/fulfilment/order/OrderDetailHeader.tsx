/*
 * Draws the top of the order page: the cover with the partner's avatar, and the bar that lies over
 * it. The two are separate components, because the page hands the bar to its scaffold and the
 * header to the scrolling body. They are tied together by the cover's ref, which the header fills
 * and the bar receives. Chat and share both work out the right person from the order at the time
 * of the tap.
 */
import type { Ref } from 'react'
import type { OrderDetail } from '@/models/OrderDetail'
import { orderPlaceText } from '@/orders/OrderListCard'
import { partnerOf, photographerOf } from '@/orders/orderPeople'
import { chatWith } from '@/people/chatWith'
import { SeriesShareContent } from '@/share/SeriesShareContent'
import { SharePanel } from '@/share/SharePanel'
import { AvatarWithBadge } from '@/ui/rows/AvatarWithBadge'
import { CoverBar, type CoverBarProps } from '@/ui/visual/CoverBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './OrderDetailHeader.module.css'

interface OrderDetailHeaderProps {
  order: OrderDetail
  ref?: Ref<HTMLElement>
}

/** The cover of the series, and the avatar of the other side: a tap opens the chat. */
export function OrderDetailHeader({ order, ref }: OrderDetailHeaderProps) {
  // These fields belong to the other side. A score of 4.86 gives the badge 4.9, and no score gives
  // no badge text. Without a nickname the label says 对方.
  const { nickname, photo, score } = order
  return (
    <header ref={ref} className={styles.header}>
      <NetworkImageView address={order.firstImageUrl} imageType={QVImageType.nomal} width={375} height={276} />
      <DebouncedTapArea
        className={styles.partner}
        aria-label={`与${nickname ?? '对方'}聊天`}
        onTap={() => chatWith(partnerOf(order))}
      >
        <AvatarWithBadge photo={photo} badge={score?.toFixed(1)} />
      </DebouncedTapArea>
    </header>
  )
}

interface OrderDetailBarProps extends Pick<CoverBarProps, 'scroller' | 'cover'> {
  order: OrderDetail
}

/**
 * `place` holds the scroller and the cover and goes to `CoverBar` as it is.
 */
export const OrderDetailBar = ({ order, ...place }: OrderDetailBarProps) => (
  <CoverBar
    title="订单详情"
    {...place}
    height={40}
    titleSize={20}
    whitensAtOnce
    onShare={() => SharePanel.share(orderSharePayload(order))}
  />
)

/** Shares the series of an order, always under its photographer's name, even if the customer shares it. */
const orderSharePayload = (order: OrderDetail): SeriesShareContent =>
  SeriesShareContent.from(
    { title: order.package_title, spu_id: order.spu_id, style: order.style },
    { ...photographerOf(order), location: orderPlaceText(order) },
    order.imgs,
  )

/*
 * Draws one order as a card that can be tapped: a picture with portrait and day, then place,
 * status, name, price, starting time, title and number. It loads nothing and keeps no state, so
 * what it shows is as fresh as the `order` it gets. Where a tap leads is up to the caller through
 * `onTap`. `orderPlaceText` is exported so that other views can name the place in the same way.
 */
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { placeText } from '@/works/placeText'
import styles from './OrderListCard.module.css'
import { orderCardText } from './orderStatusText'

interface OrderListCardProps {
  order: OrderDetail
  /** Smaller texts, for chats and notices. */
  small?: boolean
  onTap: () => void
}

/** An order in the photographer's lists, in chats and in notices. */
export function OrderListCard({ order, small, onTap }: OrderListCardProps) {
  // The price is `basic_price`, so a first-order discount, which `OrderDiscountRow` takes from the
  // difference to `total_price`, does not show on the card.
  const { order_id, status, nickname, photo, title, basic_price, begin_datetime, shootDurationText } = order
  // `small` only adds a class: the pictures are requested at widths of 108 and 20 in both sizes.
  return (
    <DebouncedTapArea className={`${styles.card} ${small ? styles.small : ''}`} onTap={onTap}>
      <span className={styles.picture}>
        <NetworkImageView address={order.firstImageUrl} imageType={QVImageType.nomal_rectangle} width={108} />
        <span className={styles.day}>
          <NetworkImageView address={photo} imageType={QVImageType.head_circle} width={20} />
          {formatChineseDate(begin_datetime, DateFormat.YEAR_MONTH_DAY)}
        </span>
      </span>
      <span className={styles.facts}>
        <span className={styles.line}>
          <img src={AppImages.address} alt="" />
          <span className={styles.place}>{orderPlaceText(order)}</span>
          <span className={styles.status}>{orderCardText(status)}</span>
        </span>
        <span className={styles.line}>
          <span className={styles.name}>{nickname}</span>
          <span className={styles.price}>¥{moneyText(basic_price)}</span>
        </span>
        <span className={styles.start}>
          {formatChineseDate(begin_datetime, DateFormat.HOUR_MINUTE)}开始 拍摄{shootDurationText}
        </span>
        <span className={styles.title}>{title}</span>
        <span className={styles.number}>订单编号：{order_id}</span>
      </span>
    </DebouncedTapArea>
  )
}

/** Province and city. */
export const orderPlaceText = ({ limit: { provinceName, cityName } }: OrderDetail) =>
  placeText({ provinceName, cityName })

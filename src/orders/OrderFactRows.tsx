/*
 * Draws two facts of an order as label rows: its number, which can be copied, and its first-order
 * discount. The discount row may instead become a note or vanish, depending on the order.
 */
import { BookingSource } from '@/agreed/BookingSource'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import styles from './OrderFactRows.module.css'

interface FactRowProps {
  order: OrderDetail
  /** Font size in px. */
  size?: number
}

export function OrderNumberRow({ order: { order_id }, size }: FactRowProps) {
  const copy = async () => {
    // The toast appears only once copying has reported success.
    if (await copyToClipboard(order_id)) showToast('复制订单号成功')
  }
  return <LabelValueRow label="订单编号：" value={order_id} size={size} onCopyTap={copy} />
}

/** The first-order discount, or which other order has it. Nothing for orders that it does not concern. */
export function OrderDiscountRow({ order, size }: FactRowProps) {
  const { activity_type, basic_price, total_price, discount_holder } = order
  // Comes before the check of `activity_type`, so an order that names a holder gets the note
  // whatever its source.
  if (discount_holder)
    return (
      <p className={styles.note}>
        首单九折已用于您在「{discount_holder}」的待付款订单，该订单超时取消后重新预订即可享受
      </p>
    )
  if (activity_type !== BookingSource.firstOrder) return null
  // A basic price of 1000 and a total of 900 make a discount of 100.
  const discount = moneyText(Number(basic_price) - Number(total_price))
  return (
    <LabelValueRow
      label="优惠活动："
      value="首单9折特惠"
      size={size}
      trailing={<span style={{ color: colors.green }}>-￥{discount}</span>}
    />
  )
}

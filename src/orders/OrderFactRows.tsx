import { BookingSource } from '@/agreed/BookingSource'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'

interface FactRowProps {
  order: OrderDetail
  /** Font size in px. */
  size?: number
}

export function OrderNumberRow({ order: { order_id }, size }: FactRowProps) {
  const copy = async () => {
    if (await copyToClipboard(order_id)) showToast('复制订单号成功')
  }
  return <LabelValueRow label="订单编号：" value={order_id} size={size} onCopyTap={copy} />
}

/** Only shown for an order with the first-order discount. */
export function OrderDiscountRow({ order: { activity_type, basic_price, total_price }, size }: FactRowProps) {
  if (activity_type !== BookingSource.firstOrder) return null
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

/*
 * Draws an order that has been booked, with its facts above and one area below that holds either
 * the pay button or the status. It keeps no state: everything follows from the order it is given,
 * and a tap hands that same order back through `onPay`.
 */
import { ended, OrderStatus } from '@/agreed/OrderStatus'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderDiscountRow, OrderNumberRow } from '@/orders/OrderFactRows'
import { orderStatusText } from '@/orders/orderStatusText'
import { ShootTimes } from '@/orders/ShootTimes'
import { StyledButton } from '@/ui/controls/StyledButton'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OrderPaymentView.module.css'

interface OrderPaymentViewProps {
  order: OrderDetail
  onPay: (order: OrderDetail) => void
}

/** An order before its payment: series, time, package and price. */
export function OrderPaymentView({ order, onPay }: OrderPaymentViewProps) {
  const { isConfirming, refund_price } = order
  // An order in confirmation keeps the status `toPay`, so the status alone would offer a second
  // payment.
  const canPay = order.status === OrderStatus.toPay && !isConfirming
  // A refund of '179.1' is shown. '0' is not, and neither is a missing one, because
  // `Number(undefined)` is NaN and no comparison with NaN holds.
  const isPaidBack = ended.includes(order.status ?? '') && Number(refund_price) > 0
  const bottom = canPay ? (
    <StyledButton width={335} height={48} size={17} onTap={() => onPay(order)}>
      现在支付
    </StyledButton>
  ) : (
    <p className={styles.status}>
      {isConfirming ? '等待支付' : orderStatusText(order.status)}
      {isConfirming && <small>正在确认支付结果，请勿重复付款</small>}
      {isPaidBack && <small>已退款¥{moneyText(refund_price)}</small>}
    </p>
  )
  return (
    <PageScaffold scrolls bottom={<div className={styles.bottom}>{bottom}</div>}>
      <section className={styles.series}>
        <h2>{order.title}</h2>
        <p className={styles.day}>{formatChineseDate(order.begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</p>
        <p>
          {order.package_title}：拍摄时间{order.shootDurationText}
        </p>
        <p>{contentText(order)}</p>
      </section>
      <ShootTimes order={order} />
      <Facts order={order} />
    </PageScaffold>
  )
}

/**
 * The defaults keep the word "undefined" out of the text: without a number of negatives it reads
 * 底片张.
 */
const contentText = ({
  negative_numbers = '',
  refinement_numbers = '',
  video_long = '',
  suit_numbers = '',
}: OrderDetail) =>
  `底片${negative_numbers}张   精修${refinement_numbers}张   视频花絮${video_long}秒   服装${suit_numbers}套`

function Facts({ order }: { order: OrderDetail }) {
  // `basic_price` is the price before the discount and `total_price` the sum to pay, such as 199
  // and 179.1, with the discount row between them.
  const { create_time, basic_price, total_price } = order
  return (
    <section className={styles.facts}>
      <OrderNumberRow order={order} />
      <LabelValueRow label="下单时间：" value={create_time} />
      <LabelValueRow label="套餐费用：" value={`¥${moneyText(basic_price)}`} />
      <OrderDiscountRow order={order} />
      <LabelValueRow
        className={styles.total}
        label="实付金额："
        value=""
        trailing={<strong>¥{moneyText(total_price)}</strong>}
      />
    </section>
  )
}

/*
 * Lays out the body of the order page for one side. `orderActionButtons` picks the buttons from
 * the order, the side and the pending step; each names an action by its key, which is looked up in
 * `actions` when the button is drawn. Below come the meeting, the crew, the shoot times and the
 * facts about money, all drawn from the same order. Only the customer can tap the package to open
 * its series.
 */
import type { RefObject } from 'react'
import { ended, OrderStatus } from '@/agreed/OrderStatus'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import { RefusedUpload } from '@/media/upload/TransferStatusView'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderDiscountRow, OrderNumberRow } from '@/orders/OrderFactRows'
import { orderEvaluationText } from '@/orders/orderStatusText'
import { ShootTimes } from '@/orders/ShootTimes'
import { StyledButton } from '@/ui/controls/StyledButton'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { openSeries } from '@/works/openSeries'
import { OrderDeadline } from './OrderDeadline'
import styles from './OrderDetailContent.module.css'
import { OrderMeeting } from './OrderMeeting'
import { OrderTeam } from './OrderTeam'
import { type OrderActions, orderActionButtons, type PendingStep } from './orderActionButtons'

interface OrderDetailContentProps {
  order: OrderDetail
  isCustomer: boolean
  /**
   * A step that is still under way. Undefined means that there is none.
   */
  pending?: PendingStep
  actions: OrderActions
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
}

/** An order as one side sees it: what is next, where and when they meet, who comes, what it costs. */
export function OrderDetailContent({ order, isCustomer, pending, actions, scroller }: OrderDetailContentProps) {
  // The text of a button is also its React key, so two buttons of one order must not share a text.
  // A button without an action gets no tap handler from `actions`.
  const buttons = orderActionButtons(order, isCustomer, pending)
  return (
    <>
      <section className={styles.state}>
        <h2>{orderEvaluationText(order.status, isCustomer)}</h2>
        <OrderDeadline order={order} isCustomer={isCustomer} />
        <RefusedUpload taskType="evaluation" subject={order.order_id} />
        {buttons.length > 0 && (
          <div className={styles.buttons}>
            {buttons.map(({ text, color, action }) => (
              <StyledButton key={text} color={color} height={25} size={12} onTap={action && actions[action]}>
                {text}
              </StyledButton>
            ))}
          </div>
        )}
        <h3>{order.title}</h3>
        <p className={styles.day}>{formatChineseDate(order.begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</p>
        <DebouncedTapArea className={styles.package} disabled={!isCustomer} onTap={() => openSeries(order.spu_id)}>
          {order.packageSummaryText}
        </DebouncedTapArea>
      </section>
      <OrderMeeting order={order} scroller={scroller} />
      <OrderTeam order={order} />
      <ShootTimes order={order} />
      <OrderFacts order={order} />
    </>
  )
}

/**
 * Which sums appear depends on whether the order has ended. Before that, the price is the
 * emphasised total, labelled as still to be paid in the status `toPay`. Afterwards the refund
 * takes that place and the price becomes a plain row: paid 300 and refunded 150 puts 150 in the
 * total. An ended order without a refund price shows neither.
 */
function OrderFacts({ order }: { order: OrderDetail }) {
  // `refund_price` is text, so `'0'` is truthy and still brings up both refund rows.
  const { status = '', create_time, basic_price, total_price, refund_price, paymentChannelName } = order
  return (
    <section className={styles.facts}>
      <OrderNumberRow order={order} size={13} />
      <LabelValueRow
        size={13}
        label="下单时间："
        value={formatChineseDate(create_time, DateFormat.YEAR_MONTH_DAY_HOUR_MINUTE)}
      />
      {order.isBooked && <LabelValueRow size={13} label="支付方式：" value={paymentChannelName} />}
      <LabelValueRow size={13} label="套餐费用：" value={`${moneyText(basic_price)}元`} />
      <OrderDiscountRow order={order} size={13} />
      {!ended.includes(status) && (
        <Total label={status === OrderStatus.toPay ? '待支付金额：' : '支付金额：'} amount={total_price} />
      )}
      {ended.includes(status) && refund_price && (
        <>
          <LabelValueRow size={13} label="支付金额：" value={`${moneyText(total_price)}元`} />
          <Total label="已退款：" amount={refund_price} />
        </>
      )}
    </section>
  )
}

/**
 * The emphasised sum. It goes into `trailing` instead of `value`, unlike the plain rows above.
 */
const Total = ({ label, amount }: { label: string; amount: string | undefined }) => (
  <LabelValueRow className={styles.total} size={16} label={label} trailing={<strong>¥{moneyText(amount)}元</strong>} />
)

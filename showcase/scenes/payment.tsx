/*
 * Shows the payment page of an order in its states, the sheet with the payment methods and the two
 * result pages. All of them start from one unpaid order, and the variants copy it and change a few
 * fields. Nothing is paid: the pay handler is empty.
 */
import { RouteTable } from '@/core/RouteTable'
import { OrderDetail } from '@/models/OrderDetail'
import { OrderPaymentView } from '@/pay/OrderPaymentView'
import { showPaymentMethodSheet } from '@/pay/PaymentMethodSheet'
import { PaymentFailedPage, PaymentSuccessPage } from '@/pay/PaymentSuccessPage'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import type { SceneGroup } from '../Scene'

/**
 * The total is the basic price less a tenth: 899 * 0.9 = 809.1. The variant without the discount
 * sets it back to 899.
 */
const order = OrderDetail.of({
  ...{ order_id: '202606151432070017', status: '1', create_time: '2026-06-15 14:32:07', order_expires_time: '86400' },
  ...{ title: '杭州西湖日系胶片写真', package_title: '双人半日', shoot_hour: '4' },
  ...{ negative_numbers: '80', refinement_numbers: '12', video_long: '15', suit_numbers: '2' },
  ...{ begin_datetime: '2026-07-04 09:30:00', end_datetime: '2026-07-04 13:30:00' },
  ...{ basic_price: '899', total_price: '809.1', activity_type: '4' },
})

/** Without the discount for a first order: another order has used it. */
const second = OrderDetail.of({ ...order, total_price: '899', activity_type: '1', discount_holder: '林见鹿' })

/**
 * Differs from the unpaid order in this one flag, while the status remains '1'.
 */
const confirming = OrderDetail.of({ ...order, is_confirming: '1' })

/** It was paid after it had been cancelled. */
const paidBack = OrderDetail.of({ ...order, status: '20', refund_price: '809.1' })

/**
 * Called without an argument it shows the unpaid order.
 */
const detail = (shown = order) => (
  <PageScaffold bar={<CommonAppBar title="订单支付详情" />}>
    <OrderPaymentView order={shown} onPay={() => {}} />
  </PageScaffold>
)

export const group: SceneGroup = {
  title: '支付',
  scenes: [
    { name: '待付款', view: detail() },
    { name: '待付款，首单优惠已用', view: detail(second) },
    {
      name: '支付方式',
      view: detail(),
      // The amount and the 86400 seconds, one day, repeat the values of the order by hand, so they
      // must be changed together. The void drops the result, so open returns nothing.
      open: () => void showPaymentMethodSheet({ seconds: 86_400, amount: '809.1' }),
    },
    { name: '等待支付', view: detail(confirming) },
    { name: '已取消，款项已退回', view: detail(paidBack) },
    { name: '支付成功', view: <PaymentSuccessPage order={order} home={RouteTable.seriesDetailPage} /> },
    { name: '支付失败', view: <PaymentFailedPage order={order} home={RouteTable.seriesDetailPage} /> },
  ],
}

/*
 * Builds the callbacks behind the buttons of an order's page. Requests go through takeStep, which
 * gets the status that the step leads to, where there is one, and what to do afterwards. Paying
 * checks the deadline first and leaves the page if it has passed; otherwise the order loads again
 * once the payment flow returns. Cancelling sends no request here, but carries a reason and
 * perhaps a proof to the plan page.
 */
import { OrderStatus } from '@/agreed/OrderStatus'
import { remainingSeconds } from '@/core/DateUtil'
import { eventBus, OrderChangedEvent } from '@/core/eventBus'
import { moneyText } from '@/core/moneyText'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import type { ApiResponse } from '@/net/ApiClient'
import { OrderApi } from '@/orders/OrderApi'
import { openEvaluation } from '@/orders/openEvaluation'
import { customerCancelReasons, photographerCancelReasons, showReasonSheet } from '@/orders/showReasonSheet'
import type { useOrder } from '@/orders/useOrder'
import { payForOrder } from '@/pay/payForOrder'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { Text } from '@/ui/Text'
import type { OrderActions } from './orderActionButtons'
import { RefundAgreeSheet, RefuseRefundReminderSheet } from './RefundAgreeSheet'

const refusalTip = 'Tips：拒单会导致在搜索结果里的排名下降，严重影响以后的订单率，建议开通即时预订。'

/** What the buttons of an order's page do. Most of them close the page once the server has accepted the step. */
export function orderActions({ order, takeStep, reload }: ReturnType<typeof useOrder>): OrderActions {
  const { order_id = '' } = order

  // next is the status that the order takes on through the step. Deleting passes none, since no
  // status follows it.
  const takeLastStep = (send: () => Promise<ApiResponse>, next?: OrderStatus) =>
    takeStep({ send, next, goOn: () => navigator.pop() })

  // One argument serves both as the answer sent to the server and as the next status, so the two
  // cannot differ.
  const answerRefund = (status: OrderStatus) => takeLastStep(() => OrderApi.refundOrder(order_id, status), status)

  return {
    accept: () => takeLastStep(() => OrderApi.receiveOrder(order_id), OrderStatus.toShoot),

    async refuse() {
      const reason = await showReasonSheet({ title: '拒单原因', reasons: photographerCancelReasons, tip: refusalTip })
      if (reason) await takeLastStep(() => OrderApi.rejectOrder(order_id, reason.code), OrderStatus.turnedDown)
    },

    agreeToRefund: () => RefundAgreeSheet.show(order, () => answerRefund(OrderStatus.paidBack)),

    refuseRefund: () => RefuseRefundReminderSheet.show(order, () => answerRefund(OrderStatus.refundRefused)),

    cancel: () => cancel(order),

    async pay() {
      // Worked out at each tap, because the page may have stayed open past the deadline. The early
      // return skips both the payment and the reload.
      if (remainingSeconds(order.create_time, order.order_expires_time) === 0) return leaveLapsed()
      await payForOrder(order, RouteTable.mainTabPage)
      reload()
    },

    delete: () => takeLastStep(() => OrderApi.deleteOrder(order_id)),

    confirm() {
      // The question speaks of photos received through other channels, so other orders get no
      // dialog. The request itself waits for onConfirm.
      if (!order.isDeliveredElsewhere) return
      const send = () => OrderApi.confirmOtherRefine(order_id)
      const onConfirm = () => takeStep({ send, next: OrderStatus.toRate, goOn: () => openEvaluation(order) })
      AlertDialogs.showAlert({ content: <ReceiptQuestion total={order.total_price} />, onConfirm })
    },

    evaluate: () => openEvaluation(order),

    showEvaluations: () => navigator.push(RouteTable.evaluationInfoPage, { order }),
  }
}

/** The payment deadline has passed: the server may cancel the order at any moment. */
function leaveLapsed() {
  // This way out does without a reload, so the event is what tells listeners that the order may
  // have changed.
  eventBus.fire(new OrderChangedEvent())
  navigator.pop()
  showToast('订单已超时')
}

/**
 * JSX folds line breaks in plain text, so the break before the amount is written inside a string.
 */
const ReceiptQuestion = ({ total }: { total: string | undefined }) => (
  <Text size={17} align="center" lineHeight={1.5}>
    确认收片将完成订单，并进入「待评价」状态。请确认已通过其他渠道接收到所有原片、精修照片以及花絮视频。
    {`\n您支付的¥${moneyText(total)}将付给摄影师。`}
  </Text>
)

/**
 * Walks through up to three screens: the reason, its explanation if it needs one, and the plan.
 * Stopping at either of the first two leaves the order untouched.
 */
async function cancel(order: OrderDetail) {
  const reason = await showReasonSheet({ title: '取消订单原因', reasons: customerCancelReasons })
  if (!reason) return
  const isExplained = reason.proof !== undefined || reason.isInWords
  const proof = isExplained ? await navigator.push(RouteTable.cancelOrderReasonPage, { order, reason }) : undefined
  // With isExplained true and no proof, both halves of the condition are false and nothing opens.
  // With isExplained false the second half suffices.
  if (proof || !isExplained) navigator.push(RouteTable.customerCancelPlanPage, { order, reason, proof })
}

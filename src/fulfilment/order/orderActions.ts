/*
 * Turns an order and the functions of useOrder into callbacks for the buttons of the order's page.
 * Requests such as accepting, refusing or deleting go through takeStep, some of them after a sheet
 * has asked for a reason or an answer. Payment runs outside takeStep and ends with a reload.
 * Cancelling sends no request here: it gathers a reason, and for some reasons a proof, and passes
 * them to the plan page.
 */
import { OrderStatus } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import type { ApiResponse } from '@/net/ApiClient'
import { askToDeleteOrder } from '@/orders/askToDeleteOrder'
import { askToReceive } from '@/orders/askToReceive'
import { OrderApi } from '@/orders/OrderApi'
import { openEvaluation } from '@/orders/openEvaluation'
import { openOrder } from '@/orders/openOrder'
import { customerCancelReasons, photographerCancelReasons, showReasonSheet } from '@/orders/showReasonSheet'
import type { useOrder } from '@/orders/useOrder'
import { payForOrder } from '@/pay/payForOrder'
import type { OrderActions } from './orderActionButtons'
import { RefundAgreeSheet, RefuseRefundReminderSheet } from './RefundAgreeSheet'

const refusalTip = 'Tips：拒单会导致在搜索结果里的排名下降，严重影响以后的订单率，建议开通即时预订。'

/**
 * What the buttons of an order's page do. The server judges each step, and most of them end the visit. `onPaying` hears whether
 * a payment waits for the provider's word.
 */
export function orderActions(
  { order, takeStep, reload }: ReturnType<typeof useOrder>,
  onPaying: (isPaying: boolean) => void,
): OrderActions {
  const { order_id = '' } = order

  // Pairs a request with a goOn that pops the page. confirm calls takeStep directly, because it
  // goes on to the evaluation instead.
  const takeLastStep = (send: () => Promise<ApiResponse>) => takeStep({ send, goOn: () => navigator.pop() })

  return {
    accept: () => takeLastStep(() => OrderApi.receiveOrder(order_id)),

    async refuse() {
      const reason = await showReasonSheet({ title: '拒单原因', reasons: photographerCancelReasons, tip: refusalTip })
      // Without a reason nothing is sent. The server gets the reason's code, not its text.
      if (reason) await takeLastStep(() => OrderApi.rejectOrder(order_id, reason.code))
    },

    agreeToRefund: () =>
      RefundAgreeSheet.show(order, () => takeLastStep(() => OrderApi.refundOrder(order_id, OrderStatus.paidBack))),

    refuseRefund: () =>
      RefuseRefundReminderSheet.show(order, () =>
        takeLastStep(() => OrderApi.refundOrder(order_id, OrderStatus.refundRefused)),
      ),

    cancel: () => cancel(order),

    async pay() {
      // Any result other than 'waiting' reports false, so a later attempt also clears an earlier
      // wait. The reload below runs whatever the result was.
      onPaying((await payForOrder(order, RouteTable.mainTabPage)) === 'waiting')
      reload()
    },

    delete: () => askToDeleteOrder(() => takeLastStep(() => OrderApi.deleteOrder(order_id))),

    confirm: () =>
      askToReceive(order, () =>
        takeStep({ send: () => OrderApi.confirmOtherRefine(order_id), goOn: () => openEvaluation(order) }),
      ),

    evaluate: () => openEvaluation(order),

    showEvaluations: () => navigator.push(RouteTable.evaluationInfoPage, { order }),

    showRefund: () => navigator.push(RouteTable.refundSchedulePage, { order }),

    appeal: () => navigator.push(RouteTable.orderAppealPage, { order }),

    openStep: () => openOrder(order),

    openAlbum: () => openOrder(order, { fromAlbums: true }),
  }
}

async function cancel(order: OrderDetail) {
  const reason = await showReasonSheet({ title: '取消订单原因', reasons: customerCancelReasons })
  if (!reason) return
  // A proof entry of any value but undefined counts, even a falsy one.
  const isExplained = reason.proof !== undefined || reason.isInWords
  const proof = isExplained ? await navigator.push(RouteTable.cancelOrderReasonPage, { order, reason }) : undefined
  // An explained reason goes on only with a proof, so coming back without one ends the
  // cancellation. A reason with neither proof nor isInWords skips the explanation and opens the
  // plan at once, with proof undefined.
  if (proof || !isExplained) navigator.push(RouteTable.customerCancelPlanPage, { order, reason, proof })
}

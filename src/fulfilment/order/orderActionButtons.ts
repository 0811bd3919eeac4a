import { rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { type AppColor, colors } from '@/ui/colors'

type OrderAction =
  | 'accept'
  | 'refuse'
  | 'agreeToRefund'
  | 'refuseRefund'
  | 'cancel'
  | 'pay'
  | 'delete'
  | 'confirm'
  | 'evaluate'
  | 'showEvaluations'

/** What the buttons do. */
export type OrderActions = Record<OrderAction, () => unknown>

interface OrderActionButton {
  text: string
  color: AppColor
  /** Without it, the button only tells what is going on. */
  action?: OrderAction
}

type Buttons = SomeStatuses<OrderActionButton[]>

const evaluate: OrderActionButton = { text: '评价', color: colors.main, action: 'evaluate' }
const evaluations: OrderActionButton = { text: '评价详情', color: colors.faint, action: 'showEvaluations' }

const photographerButtons: Buttons = {
  toConfirm: [
    { text: '接单', color: colors.main, action: 'accept' },
    { text: '拒单', color: colors.faint, action: 'refuse' },
  ],
  refundAsked: [
    { text: '同意', color: colors.amber, action: 'agreeToRefund' },
    { text: '拒绝', color: colors.faint, action: 'refuseRefund' },
  ],
  toRate: [evaluate],
  ratedByCustomer: [evaluate],
  ratedByPhotographer: [evaluations],
  ratedByBoth: [evaluations],
}

const customerButtons = (order: OrderDetail): Buttons => ({
  toPay: [{ text: `支付 ￥${moneyText(order.total_price)}元`, color: colors.amber, action: 'pay' }],
  toShoot: [{ text: '取消订单', color: colors.faint, action: 'cancel' }],
  deliveredElsewhere: [{ text: '确认收片', color: colors.orange, action: 'confirm' }],
  toRate: [evaluate],
  ratedByCustomer: [evaluations],
  ratedByPhotographer: [evaluate],
  ratedByBoth: [evaluations],
  calledOff: [{ text: '删除', color: colors.coral, action: 'delete' }],
})

/** Steps that the customer has taken, but the server does not know of yet, and the orders whose buttons they replace. */
const pendingSteps = {
  等待支付: ({ status }: OrderDetail) => status === OrderStatus.toPay,
  评价发布中: ({ awaitsEvaluation }: OrderDetail) => awaitsEvaluation,
}

export type PendingStep = keyof typeof pendingSteps

/** The buttons that one side has for an order in its present status. */
export function orderActionButtons(
  order: OrderDetail,
  isCustomer: boolean,
  pending?: PendingStep,
): OrderActionButton[] {
  if (isCustomer && pending && pendingSteps[pending](order)) return [{ text: pending, color: colors.faint }]
  return rowOf(OrderStatus, isCustomer ? customerButtons(order) : photographerButtons, order.status) ?? []
}

import { rowOf } from '@/agreed/codes'
import {
  type AnyStatuses,
  anyStatus,
  type EachStatus,
  OrderStatus,
  rowOfStage,
  type SomeStages,
} from '@/agreed/OrderStatus'
import { type AppColor, colors } from '@/ui/colors'

/** The names of the statuses, for both sides. */
const texts: AnyStatuses<string> = {
  none: '已退款',
  toPay: '待付款',
  toConfirm: '待确认',
  turnedDown: '已拒单',
  toShoot: '待拍摄',
  toDeliver: '待发片',
  toRecommend: '推荐精修',
  toChoose: '待选片',
  toPayForMore: '追加精修后待支付',
  toRefine: '待精修',
  toReceive: '待客户确认',
  deliveredElsewhere: '待确认(已线下发片)',
  toRate: '待评价',
  ratedByCustomer: '待评价',
  ratedByPhotographer: '待评价',
  ratedByBoth: '已完成',
  calledOff: '已取消',
  refundAsked: '申请退款中',
  paidBack: '已退款',
  refundRefused: '拒绝退款',
  appealed: '申诉中',
}

export const orderStatusText = (status: string | undefined): string | undefined => rowOf(anyStatus, texts, status)

/** For the order's main page: a side that has rated the other reads 已评价. */
export function orderEvaluationText(status: string | undefined, isCustomer: boolean): string | undefined {
  if (status === OrderStatus.ratedByCustomer) return isCustomer ? '已评价' : '待评价'
  if (status === OrderStatus.ratedByPhotographer) return isCustomer ? '待评价' : '已评价'
  return orderStatusText(status)
}

/** For cards, which do not tell the two sides apart. */
export const orderCardText = (status: string | undefined) =>
  status === OrderStatus.ratedByPhotographer ? '已评价' : orderStatusText(status)

/** Toasts for a user who opens a step that is over. */
const movedOn: SomeStages<string> = {
  choice: '当前订单已不是选片状态',
  refining: '当前订单已不是待精修状态',
  receipt: '当前订单已不是收片状态',
  rating: '当前订单状态不能由此进入评价',
}

export const movedOnText = (status: string | undefined) => rowOfStage(movedOn, status) ?? '订单状态已更新'

const { faint: grey, main: violet, amber, green, blue, orange } = colors

/** The badge on a customer's orders: shorter texts, each with its colour. */
const labels: EachStatus<[text: string, color: AppColor]> = {
  toPay: ['待付款', amber],
  toConfirm: ['待确认', grey],
  turnedDown: ['已拒单', grey],
  toShoot: ['待拍摄', violet],
  toDeliver: ['待发片', grey],
  toChoose: ['待选片', amber],
  toRefine: ['待精修', blue],
  toReceive: ['待收片', orange],
  deliveredElsewhere: ['待确认', grey],
  toRate: ['待评价', violet],
  ratedByCustomer: ['已评价', grey],
  ratedByPhotographer: ['待评价', violet],
  ratedByBoth: ['已完成', grey],
  calledOff: ['已取消', grey],
  refundAsked: ['退款中', green],
  paidBack: ['已退款', grey],
  refundRefused: ['拒绝退款', green],
  appealed: ['申诉中', grey],
}

export function orderStatusLabel(status: string | undefined): { text: string; color: AppColor } {
  const [text, color] = rowOf(OrderStatus, labels, status) ?? ['', violet]
  return { text, color }
}

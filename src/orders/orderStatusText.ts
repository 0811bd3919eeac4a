import { type EachStatus, OrderStatus, rowOfStage, type SomeStages, type SomeStatuses } from '@/agreed/OrderStatus'
import { type AppColor, colors } from '@/ui/colors'

/** The steps of an order, in the words of both sides. */
const texts: EachStatus<string> = {
  '': '已退款',
  1: '待付款',
  3: '待确认',
  4: '已拒单',
  5: '待拍摄',
  6: '待发片',
  7: '推荐精修',
  8: '待选片',
  9: '追加精修后待支付',
  10: '待精修',
  11: '待客户确认',
  12: '待确认(已线下发片)',
  13: '待评价',
  14: '待评价',
  15: '待评价',
  16: '已完成',
  20: '已取消',
  31: '申请退款中',
  32: '已退款',
  33: '拒绝退款',
  34: '申诉中',
}

export const orderStatusText = (status: string | undefined): string | undefined => texts[status ?? 'none']

/** On an order's own page: who has rated the other has nothing left to do. */
export function orderEvaluationText(status: string | undefined, isCustomer: boolean): string | undefined {
  if (status === OrderStatus.ratedByCustomer) return isCustomer ? '已评价' : '待评价'
  if (status === OrderStatus.ratedByPhotographer) return isCustomer ? '待评价' : '已评价'
  return orderStatusText(status)
}

/** On cards, which also stand with strangers to that difference. */
export const orderCardText = (status: string | undefined) =>
  status === OrderStatus.ratedByPhotographer ? '已评价' : orderStatusText(status)

/** What becomes of an order when nobody does anything: both sides should know before it costs one of them his money. */
export const deadlineTexts: SomeStatuses<string> = {
  1: '下单后24小时内、拍摄开始前未支付，订单将自动取消',
  3: '摄影师24小时内、拍摄开始前未接单，订单将自动取消并全额退款',
  11: '7天内未确认将自动收片，款项付给摄影师',
  12: '7天内未确认将自动收片，款项付给摄影师',
  31: '摄影师24小时内未答复，将自动同意',
  33: '客户24小时内未申诉，拍摄照常进行；若拍摄在此期间开始，则视为已申诉',
  34: '平台会在24小时内裁决',
}

/** To somebody who comes to a step that is over. */
const movedOn: SomeStages<string> = {
  choice: '当前订单已不是选片状态',
  refining: '当前订单已不是待精修状态',
  receipt: '当前订单已不是收片状态',
  rating: '当前订单状态不能由此进入评价',
}

export const movedOnText = (status: string | undefined) => rowOfStage(movedOn, status) ?? '订单状态已更新'

const { faint: grey, main: violet, amber, green, blue, orange } = colors

/** The badge on a customer's plans: shorter words, each with its colour. */
const labels: EachStatus<[text: string, color: AppColor]> = {
  1: ['待付款', amber],
  3: ['待确认', grey],
  4: ['已拒单', grey],
  5: ['待拍摄', violet],
  6: ['待发片', grey],
  8: ['待选片', amber],
  10: ['待精修', blue],
  11: ['待收片', orange],
  12: ['待确认', grey],
  13: ['待评价', violet],
  14: ['已评价', grey],
  15: ['待评价', violet],
  16: ['已完成', grey],
  20: ['已取消', grey],
  31: ['退款中', green],
  32: ['已退款', grey],
  33: ['拒绝退款', green],
  34: ['申诉中', grey],
}

export function orderStatusLabel(status: string | undefined): { text: string; color: AppColor } {
  const [text, color] = labels[status ?? ''] ?? ['', violet]
  return { text, color }
}

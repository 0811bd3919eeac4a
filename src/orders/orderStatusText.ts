import type { EachStatus, SomeStatuses } from '@/models/OrderStatus'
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

/** On an order's own page. In 14 the customer has written, in 15 the photographer. */
export function orderEvaluationText(status: string | undefined, isCustomer: boolean): string | undefined {
  if (status === '14') return isCustomer ? '已评价' : '待评价'
  if (status === '15') return isCustomer ? '待评价' : '已评价'
  return orderStatusText(status)
}

/** On cards, which also stand with strangers to that difference. */
export const orderCardText = (status: string | undefined) => (status === '15' ? '已评价' : orderStatusText(status))

/** To somebody who comes to a step that is over. */
const movedOn: SomeStatuses<string> = {
  8: '当前订单已不是选片状态',
  10: '当前订单已不是待精修状态',
  11: '当前订单已不是收片状态',
  12: '当前订单已不是收片状态',
  13: '当前订单状态不能由此进入评价',
  14: '当前订单状态不能由此进入评价',
  15: '当前订单状态不能由此进入评价',
}

export const movedOnText = (status: string | undefined) => movedOn[status ?? ''] ?? '订单状态已更新'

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

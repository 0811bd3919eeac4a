import { codesIn, rowOf } from '../../src/agreed/codes.ts'
import {
  booked,
  delivering,
  type EachStatus,
  OrderStatus,
  refunding,
  statusesIn,
  underWay,
} from '../../src/agreed/OrderStatus.ts'
import type { Order, RefundWish } from '../tables/orders.ts'

interface Step {
  /** As users read it. */
  text: string
  /** The photos that the photographer may send now, or take back. */
  sends: 'nothing' | 'unedited' | 'refined'
  /** The photos that the customer may see. A delivery stays hidden until it is complete. */
  sees: 'nothing' | 'unedited' | 'all'
}

/** What each status means on the server alone. Phones share the rest: see `stages` in `OrderStatus.ts`. */
const orderSteps: EachStatus<Step> = {
  toPay: { text: '待付款', sends: 'nothing', sees: 'nothing' },
  toConfirm: { text: '待确认', sends: 'nothing', sees: 'nothing' },
  turnedDown: { text: '已拒单', sends: 'nothing', sees: 'nothing' },
  toShoot: { text: '待拍摄', sends: 'nothing', sees: 'nothing' },
  toDeliver: { text: '待发片', sends: 'unedited', sees: 'nothing' },
  toChoose: { text: '待选片', sends: 'unedited', sees: 'unedited' },
  toRefine: { text: '待精修', sends: 'refined', sees: 'unedited' },
  toReceive: { text: '待收片', sends: 'refined', sees: 'all' },
  deliveredElsewhere: { text: '待确认', sends: 'nothing', sees: 'unedited' },
  toRate: { text: '待评价', sends: 'nothing', sees: 'all' },
  ratedByCustomer: { text: '客户已评价', sends: 'nothing', sees: 'all' },
  ratedByPhotographer: { text: '摄影师已评价', sends: 'nothing', sees: 'all' },
  ratedByBoth: { text: '已完成', sends: 'nothing', sees: 'all' },
  calledOff: { text: '已取消', sends: 'nothing', sees: 'nothing' },
  refundAsked: { text: '退款中', sends: 'nothing', sees: 'nothing' },
  // Where photos had come before the money went back, they stay with the customer.
  paidBack: { text: '已退款', sends: 'nothing', sees: 'all' },
  refundRefused: { text: '拒绝退款', sends: 'nothing', sees: 'nothing' },
  appealed: { text: '申诉中', sends: 'nothing', sees: 'nothing' },
}

export const stepText = (status: unknown) => rowOf(OrderStatus, orderSteps, status)?.text ?? ''

const those = (isMeant: (step: Step) => boolean) => codesIn(OrderStatus, orderSteps, isMeant)

export const takingUnedited = those(({ sends }) => sends === 'unedited')
/** Clips as well. */
export const takingRefined = those(({ sends }) => sends === 'refined')
export const showingUnedited = those(({ sees }) => sees !== 'nothing')
export const showingRefined = those(({ sees }) => sees === 'all')

/** Turned down, cancelled or refunded. */
export const over = statusesIn('repayment', 'end')
/** On the way to photos or to a refund. */
export const stillOpen = [...underWay, ...refunding]
/** Paid, but without refined photos for the customer. `deliveredElsewhere` is among them: nothing proves that delivery. */
export const undelivered = Object.values(OrderStatus).filter(
  (status) => [...booked, ...delivering, ...refunding].includes(status) && !showingRefined.includes(status),
)
/** The shoot takes the photographer's time. */
export const holdingTime = [...statusesIn('payment'), ...booked, ...refunding]

/** The customer asked for the refund before the shoot began. */
export const isAskedAhead = (order: Order): order is Order & { refund: RefundWish } =>
  order.refund !== undefined && order.refund.askedAt < order.beginsAt

/** Cancelled before it began, with money due: whatever the photographer answers, this shoot never takes place. */
export const isLost = (order: Order) =>
  refunding.includes(order.status) && isAskedAhead(order) && order.refund.amount > 0

/** Never paid for, and cancelled because the customer chose another time or package instead. */
export const gaveWay = ({ status, paidAt, lastSteps }: Order) =>
  status === OrderStatus.calledOff && !paidAt && lastSteps.customer === OrderStatus.calledOff

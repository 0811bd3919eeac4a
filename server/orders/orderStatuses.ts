import type { OrderStatus } from '../tables/orders.ts'

interface Step {
  /** As people know it. */
  text: string
  /** How far the order has come. Most rules go by this. */
  stage: 'unpaid' | 'booked' | 'shot' | 'sent' | 'received' | 'refund' | 'over'
  /** The photos that the photographer may send now, or take back. */
  sends: 'nothing' | 'unedited' | 'refined'
  /** Those that the customer sees: nothing of a delivery before it is complete. */
  sees: 'nothing' | 'unedited' | 'all'
}

/** What each step means. All lists below come from here. */
export const orderSteps: Record<OrderStatus, Step> = {
  1: { text: '待付款', stage: 'unpaid', sends: 'nothing', sees: 'nothing' },
  3: { text: '待确认', stage: 'booked', sends: 'nothing', sees: 'nothing' },
  4: { text: '已拒单', stage: 'over', sends: 'nothing', sees: 'nothing' },
  5: { text: '待拍摄', stage: 'booked', sends: 'nothing', sees: 'nothing' },
  6: { text: '待发片', stage: 'shot', sends: 'unedited', sees: 'nothing' },
  8: { text: '待选片', stage: 'shot', sends: 'unedited', sees: 'unedited' },
  10: { text: '待精修', stage: 'shot', sends: 'refined', sees: 'unedited' },
  11: { text: '待收片', stage: 'sent', sends: 'refined', sees: 'all' },
  12: { text: '待确认', stage: 'sent', sends: 'nothing', sees: 'unedited' },
  13: { text: '待评价', stage: 'received', sends: 'nothing', sees: 'all' },
  14: { text: '客户已评价', stage: 'received', sends: 'nothing', sees: 'all' },
  15: { text: '摄影师已评价', stage: 'received', sends: 'nothing', sees: 'all' },
  16: { text: '已完成', stage: 'received', sends: 'nothing', sees: 'all' },
  20: { text: '已取消', stage: 'over', sends: 'nothing', sees: 'nothing' },
  31: { text: '退款中', stage: 'refund', sends: 'nothing', sees: 'nothing' },
  32: { text: '已退款', stage: 'over', sends: 'nothing', sees: 'nothing' },
  33: { text: '拒绝退款', stage: 'refund', sends: 'nothing', sees: 'nothing' },
  34: { text: '申诉中', stage: 'refund', sends: 'nothing', sees: 'nothing' },
}

const those = (isMeant: (step: Step) => boolean) =>
  (Object.keys(orderSteps) as OrderStatus[]).filter((status) => isMeant(orderSteps[status]))
const inStage = (...stages: Step['stage'][]) => those(({ stage }) => stages.includes(stage))

export const takingUnedited = those(({ sends }) => sends === 'unedited')
/** Clips as well. */
export const takingRefined = those(({ sends }) => sends === 'refined')
export const showingUnedited = those(({ sees }) => sees !== 'nothing')
export const showingRefined = those(({ sees }) => sees === 'all')

/** The shoot is paid for, and still to come. */
export const booked = inStage('booked')
export const received = inStage('received')
export const over = inStage('over')
/** On the way to the customer's photos. */
export const underWay = inStage('unpaid', 'booked', 'shot', 'sent')
/** On that way, or on that to his money. */
export const stillOpen = [...underWay, ...inStage('refund')]
export const refunding = inStage('refund')
/** Paid for, and the customer sees no refined photos yet. The word that they went another way proves nothing. */
export const undelivered = those(({ stage, sees }) => !['unpaid', 'over'].includes(stage) && sees !== 'all')
/** The shoot takes the photographer's time. */
export const holdingTime = inStage('unpaid', 'booked', 'refund')

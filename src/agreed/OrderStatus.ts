import { codesIn, rowOf } from './codes.ts'

/**
 * The steps of an order, by the codes that travel. The server alone moves an order, by the table in server/orders/orderMoves.ts; what
 * each step means to it stands in `orderSteps`.
 */
export const OrderStatus = {
  toPay: '1',
  toConfirm: '3',
  turnedDown: '4',
  toShoot: '5',
  toDeliver: '6',
  toChoose: '8',
  toRefine: '10',
  toReceive: '11',
  /** The photos were handed over outside the app. */
  deliveredElsewhere: '12',
  toRate: '13',
  ratedByCustomer: '14',
  ratedByPhotographer: '15',
  ratedByBoth: '16',
  calledOff: '20',
  refundAsked: '31',
  paidBack: '32',
  refundRefused: '33',
  appealed: '34',
} as const
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus]

/** Steps at which only other versions of the server leave an order. Phones have words for them. */
const OtherStatus = {
  /** Where an order says nothing of it, its money has gone back. */
  none: '',
  toRecommend: '7',
  toPayForMore: '9',
  cancelAsked: '30',
  appealWon: '35',
  appealLost: '36',
} as const
export const anyStatus = { ...OrderStatus, ...OtherStatus }

/** A row for every step: a new one does not compile before each of these tables knows it. */
export type EachStatus<Row> = { readonly [name in keyof typeof OrderStatus]: Row }
/** Rows for the steps where there is something to do or to show. A new one may need a row here, too. */
export type SomeStatuses<Row> = Partial<EachStatus<Row>>
/** Rows for every step, and for what `anyStatus` has besides. */
export type AnyStatuses<Row> = EachStatus<Row> & { readonly [name in keyof typeof OtherStatus]?: Row }

/** Photos are on their way to the customer. */
export const deliveryStages = ['upload', 'choice', 'refining', 'receipt'] as const

type Delivery = (typeof deliveryStages)[number]
type Stage = 'payment' | 'confirmation' | 'shoot' | Delivery | 'rating' | 'done' | 'refund' | 'repayment' | 'end'

/** How far an order has come. Both sides go by this. Which orders a list asks for is written out in `src/orders/OrderApi.ts`. */
const stages: EachStatus<Stage> = {
  toPay: 'payment',
  toConfirm: 'confirmation',
  turnedDown: 'repayment',
  toShoot: 'shoot',
  toDeliver: 'upload',
  toChoose: 'choice',
  toRefine: 'refining',
  toReceive: 'receipt',
  deliveredElsewhere: 'receipt',
  toRate: 'rating',
  ratedByCustomer: 'rating',
  ratedByPhotographer: 'rating',
  ratedByBoth: 'done',
  calledOff: 'end',
  refundAsked: 'refund',
  paidBack: 'end',
  refundRefused: 'refund',
  appealed: 'refund',
}

/** Words, or what else there is, for some stages. */
export type SomeStages<Row> = { readonly [stage in Stage]?: Row }

/** The row of an order's stage. */
export function rowOfStage<Row>(rows: SomeStages<Row>, status: string | undefined): Row | undefined {
  const stage = rowOf(OrderStatus, stages, status)
  return stage && rows[stage]
}

export const statusesIn = (...wanted: readonly Stage[]): readonly string[] =>
  codesIn(OrderStatus, stages, (stage) => wanted.includes(stage))

/** The shoot is paid for, and still to come. */
export const booked = statusesIn('confirmation', 'shoot')
export const delivering = statusesIn(...deliveryStages)
/** The same, at steps that only other versions of the server know. */
const deliveringInOtherVersions: readonly string[] = [OtherStatus.toRecommend, OtherStatus.toPayForMore]
/** The customer is to say that he has his photos. */
export const receiving = statusesIn('receipt')
/** The customer has his photos. */
export const received = statusesIn('rating', 'done')
/** His shoot, or his photos, are still to come. */
export const underWay = [...statusesIn('payment'), ...booked, ...delivering, ...deliveringInOtherVersions]
/** What he has paid is to go back, or stands in question. */
export const refunding = statusesIn('refund')
/** There will be no shoot, and no money is on its way. */
export const ended = statusesIn('end')
/** Somebody has to do something that has a page of its own. */
export const callingToAct = statusesIn('choice', 'refining', 'receipt', 'rating')

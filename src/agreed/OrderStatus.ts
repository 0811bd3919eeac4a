import { codesIn, rowOf } from './codes.ts'

/**
 * The statuses of an order, by the codes that requests and records hold. Only the server changes the status of an order, by the table in
 * server/orders/orderMoves.ts; what each status means to it stands in `orderSteps`.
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

/** Statuses that only other versions of the server use. The app has texts for them. */
const OtherStatus = {
  /** An order without a status has been refunded. */
  none: '',
  toRecommend: '7',
  toPayForMore: '9',
  cancelAsked: '30',
  appealWon: '35',
  appealLost: '36',
} as const
export const anyStatus = { ...OrderStatus, ...OtherStatus }

/** A row for every status: a new status does not compile until each of these tables has its row. */
export type EachStatus<Row> = { readonly [name in keyof typeof OrderStatus]: Row }
/** Rows for some statuses only. When you add a status, check whether it needs a row here, too: the compiler does not ask for it. */
export type SomeStatuses<Row> = Partial<EachStatus<Row>>
/** Rows for every status, and for some of those that only other versions of the server use. */
export type AnyStatuses<Row> = EachStatus<Row> & { readonly [name in keyof typeof OtherStatus]?: Row }

/** The stages between the shoot and the moment when the customer has the photos. */
export const deliveryStages = ['upload', 'choice', 'refining', 'receipt'] as const

type Delivery = (typeof deliveryStages)[number]
type Stage = 'payment' | 'confirmation' | 'shoot' | Delivery | 'rating' | 'done' | 'refund' | 'repayment' | 'end'

/** The stage of each status, for the app and the server. The statuses that a list asks for are written out in `src/orders/OrderApi.ts`. */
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

/** Rows, such as texts, for some stages. */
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
/** The photographer can add unedited photos until the customer has chosen. */
export const takingUnedited = statusesIn('upload', 'choice')
/** The customer has to confirm that the photos have arrived. */
export const receiving = statusesIn('receipt')
/** The customer has received the photos. */
export const received = statusesIn('rating', 'done')
/** The customer still waits for the shoot or for the photos. */
export const underWay: readonly string[] = [...statusesIn('payment'), ...booked, ...delivering, OtherStatus.toRecommend]
/** A refund was requested, and is not settled yet. */
export const refunding = statusesIn('refund')
/** Cancelled or refunded: nothing is left to do. */
export const ended = statusesIn('end')
/** The customer or the photographer has to do something that has a page of its own. */
export const callingToAct = statusesIn('choice', 'refining', 'receipt', 'rating')

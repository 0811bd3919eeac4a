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

/** A row for every step: a new one does not compile before each of these tables knows it. Other versions' codes may stand there too. */
export type EachStatus<Row> = { readonly [status in OrderStatus]: Row } & { readonly [code: string]: Row | undefined }

/** Rows for the steps where there is something to do or to show. A new one may need a row here, too. */
export type SomeStatuses<Row> = { readonly [status in OrderStatus]?: Row } & {
  readonly [code: string]: Row | undefined
}

/** Photos are on their way to the customer. */
export const deliveryStages = ['upload', 'choice', 'refining', 'receipt'] as const

type Delivery = (typeof deliveryStages)[number]
type Stage = 'payment' | 'confirmation' | 'shoot' | Delivery | 'moreChoice' | 'rating' | 'done' | 'refund' | 'end'

/** How far an order has come. All lists of orders go by this. */
const stages: EachStatus<Stage> = {
  1: 'payment',
  3: 'confirmation',
  4: 'refund',
  5: 'shoot',
  6: 'upload',
  7: 'moreChoice',
  8: 'choice',
  9: 'moreChoice',
  10: 'refining',
  11: 'receipt',
  12: 'receipt',
  13: 'rating',
  14: 'rating',
  15: 'rating',
  16: 'done',
  20: 'end',
  31: 'refund',
  32: 'end',
  33: 'refund',
  34: 'refund',
}

/** Words, or what else there is, for some stages. */
export type SomeStages<Row> = { readonly [stage in Stage]?: Row }

/** The row of an order's stage. */
export function rowOfStage<Row>(rows: SomeStages<Row>, status = ''): Row | undefined {
  const stage = stages[status]
  return stage && rows[stage]
}

/** The codes that a table gives one of these rows. */
export const statusesWith = <Row>(table: EachStatus<Row>, ...rows: readonly Row[]): readonly string[] =>
  Object.keys(table).filter((code) => rows.includes(table[code] as Row))

export const statusesIn = (...wanted: readonly Stage[]) => statusesWith(stages, ...wanted)

export const delivering = statusesIn(...deliveryStages)
/** The customer has his photos. */
export const delivered = statusesIn('rating', 'done')
/** His shoot, or his photos, are still to come. */
export const underWay = [...statusesIn('payment', 'confirmation', 'shoot', 'moreChoice'), ...delivering]
/** There will be no shoot, and no money is on its way. */
export const calledOff = statusesIn('end')
/** Somebody has to do something that has a page of its own. */
export const callingToAct = statusesIn('choice', 'refining', 'receipt', 'rating')

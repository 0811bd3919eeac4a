/**
 * Where an order stands. The server alone moves it, by the table in server/orders/orderMoves.ts, and sends these codes:
 *
 *      1 to be paid          10 chosen, being refined      31 the customer wants out
 *      3 to be confirmed     11 refined, to be received    32 paid back
 *      4 turned down         12 photos sent elsewhere      33 a refund refused
 *      5 to be shot          13 received, nobody rated     34 that decision appealed
 *      6 shot, no photos     14 rated by the customer
 *      8 photos to choose    15 rated by the photographer
 *     20 called off          16 rated by both
 */
export type OrderStatus =
  '1' | '3' | '4' | '5' | '6' | '8' | '10' | '11' | '12' | '13' | '14' | '15' | '16' | '20' | '31' | '32' | '33' | '34'

/** A row for every step: a new one does not compile before each of these tables knows it. Other versions' codes may stand there too. */
export type EachStatus<Row> = { readonly [status in OrderStatus]: Row } & { readonly [code: string]: Row | undefined }

/** Rows for the steps where there is something to do or to show. A new one may need a row here, too. */
export type SomeStatuses<Row> = { readonly [status in OrderStatus]?: Row } & {
  readonly [code: string]: Row | undefined
}

/** The customer's shoot, or his photos, are still to come. */
export const underWay: readonly string[] = ['1', '3', '5', '6', '7', '8', '10', '11', '12']
/** He has his photos. */
export const delivered: readonly string[] = ['13', '14', '15', '16']

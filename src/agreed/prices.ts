/*
 * Money is calculated in whole fen. Requests and records hold it as a text in yuan. The app and the server use the same functions, so
 * that customers pay the sum that they have read.
 */

/** `399.5` is 39950. Undefined for what is no amount. */
export function fenOf(text: string): number | undefined {
  const [, yuan, fen = ''] = /^(\d{1,9})(?:\.(\d{1,2}))?$/.exec(text) ?? []
  return yuan === undefined ? undefined : Number(yuan) * 100 + Number(fen.padEnd(2, '0'))
}

/** A part of a sum; halves are rounded up. */
export const share = (fen: number, percent: number) => Math.floor((fen * percent + 50) / 100)

/** What a package costs on a day, in percent of its price. `days`: those with a price of their own, as `{ '2026-05-02': '120' }`. */
export function dayPercent(days: Readonly<Record<string, string>> = {}, day = ''): number {
  const percent = Number(days[day])
  return percent > 0 ? percent : 100
}

/** The price of a first order, in percent of the usual one. */
export const firstOrderPercent = 90
/** The same in words, for users. */
export const firstOrderShare = '九折'

/** What the platform keeps of a package, in percent. Direct sales are free of it. */
export const commissionPercent = 13

/** In fen. */
export const smallestWithdrawal = 10

/** In yuan: the search takes a highest price of this or more as no limit. */
export const noPriceCap = 1000

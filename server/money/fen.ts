/*
 * Money is counted in whole fen, and travels as yuan in texts.
 */

/** `399.5` is 39950. Undefined for what is no amount. */
export function fenOf(text: string): number | undefined {
  const [, yuan, fen = ''] = /^(\d{1,9})(?:\.(\d{1,2}))?$/.exec(text) ?? []
  return yuan === undefined ? undefined : Number(yuan) * 100 + Number(fen.padEnd(2, '0'))
}

/** As accounts and bills write it: `399.50`. */
export const moneyText = (fen: number) => (fen / 100).toFixed(2)

/** As prices are typed: `399.5`. */
export const priceText = (fen: number) => String(fen / 100)

/** A part of a sum; halves are rounded up. */
export const share = (fen: number, percent: number) => Math.floor((fen * percent + 50) / 100)

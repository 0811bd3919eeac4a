/**
 * The digits of an amount in yuan, wherever one is shown: 599 or 1198.80, never 1198.8. A number is the outcome of a sum, and shows its
 * fen always. What lies below a fen is cut off. "--" stands for what is no amount: nobody shall think that he has nothing.
 */
export function moneyText(amount: string | number = ''): string {
  const text = typeof amount === 'number' ? amount.toFixed(2) : amount
  const [, yuan, fen] = /^0*(\d+)(?:\.(\d+))?$/.exec(text) ?? []
  if (!yuan) return '--'
  return fen ? `${yuan}.${fen.padEnd(2, '0').slice(0, 2)}` : yuan
}

/**
 * The digits of an amount in yuan, wherever one is shown: 599 or 1198.80, never 1198.8. A number was calculated, and always shows
 * its fen. In a text, fractions of a fen are cut off. A missing or invalid amount is "--": "0" would tell the user that no money is there.
 */
export function moneyText(amount: string | number = ''): string {
  const text = typeof amount === 'number' ? amount.toFixed(2) : amount
  const [, yuan, fen] = /^0*(\d+)(?:\.(\d+))?$/.exec(text) ?? []
  if (!yuan) return '--'
  return fen ? `${yuan}.${fen.padEnd(2, '0').slice(0, 2)}` : yuan
}

/** ¥1,234.50. What lies below a fen is cut off, and what is no amount shows as none: nobody shall think that he has nothing. */
export function formatMoneyText(amount = '0'): string {
  const [, yuan = '', fen = ''] = /^0*(\d+)(?:\.(\d+))?$/.exec(amount) ?? []
  if (!yuan) return '¥--'
  return `¥${yuan.replace(/\B(?=(\d{3})+$)/g, ',')}.${fen.padEnd(2, '0').slice(0, 2)}`
}

import { moneyText } from '@/core/moneyText'

/** An amount with separators, and always with its fen: ¥1,234.50. */
export function formatMoneyText(amount = '0'): string {
  const digits = moneyText(amount.includes('.') ? amount : `${amount}.00`)
  return `¥${digits.replace(/\B(?=(\d{3})+\.)/g, ',')}`
}

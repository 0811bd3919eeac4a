import { moneyText } from '@/core/moneyText'

/** What a purse holds: ¥1,234.50, with its fen also where there are none. */
export function formatMoneyText(amount = '0'): string {
  const digits = moneyText(amount.includes('.') ? amount : `${amount}.00`)
  return `¥${digits.replace(/\B(?=(\d{3})+\.)/g, ',')}`
}

import { moneyText } from '@/core/moneyText'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'

/** The text of the button that books a series: 399.00-599.00元 立刻预订. */
export function bookingText(packages: readonly SeriesPackage[] = []): string {
  const prices = packages.flatMap(({ basic_price }) => (Number(basic_price) > 0 ? Number(basic_price) : []))
  if (prices.length === 0) return '立刻预订'
  const range = new Set([Math.min(...prices), Math.max(...prices)])
  return `${[...range].map(moneyText).join('-')}元 立刻预订`
}

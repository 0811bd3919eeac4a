import { moneyText } from '@/core/moneyText'

interface PriceRange {
  min_price?: string
  max_price?: string
}

/** 300元, or 300-500元. */
export const priceText = ({ min_price, max_price }: PriceRange) =>
  `${[...new Set([min_price, max_price].map(moneyText))].join('-')}元`

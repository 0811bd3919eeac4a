interface PriceRange {
  min_price?: string
  max_price?: string
}

/** 300元, or 300-500元. */
export const priceText = ({ min_price = '', max_price = '' }: PriceRange) =>
  min_price === max_price ? `${max_price}元` : `${min_price}-${max_price}元`

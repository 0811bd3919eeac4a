/** As accounts and bills write it: `399.50`. */
export const moneyText = (fen: number) => (fen / 100).toFixed(2)

/** As prices are typed: `399.5`. */
export const priceText = (fen: number) => String(fen / 100)

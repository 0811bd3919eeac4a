/** As accounts and bills write it: `399.50`. */
export const moneyText = (fen: number) => (fen / 100).toFixed(2)

/** As phones show prices, unchanged: `599`, or `399.50`. */
export const priceText = (fen: number) => (fen % 100 === 0 ? String(fen / 100) : moneyText(fen))

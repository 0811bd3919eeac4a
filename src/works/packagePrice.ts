import { fenOf, share } from '@/agreed/prices'
import { moneyText } from '@/core/moneyText'

/** The price of a package after these percentages, applied one after the other. "--" if the price cannot be read. */
export function packagePrice(price: string | number | undefined, percents: readonly number[] = []): string {
  const fen = fenOf(String(price))
  return fen === undefined
    ? '--'
    : moneyText(String(percents.reduce((part, percent) => share(part, percent), fen) / 100))
}

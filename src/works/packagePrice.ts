import { fenOf, share } from '@/agreed/prices'
import { moneyText } from '@/core/moneyText'

/** What a package costs when its price is taken at these percentages, one after the other. "--" for a price that cannot be read. */
export function packagePrice(price: string | number | undefined, percents: readonly number[] = []): string {
  const fen = fenOf(String(price))
  return fen === undefined
    ? '--'
    : moneyText(String(percents.reduce((part, percent) => share(part, percent), fen) / 100))
}

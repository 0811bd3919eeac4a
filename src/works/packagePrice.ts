import { moneyText } from '@/core/moneyText'

/**
 * What a package costs when its price is taken at these percentages, one after the other. Worked out as the server does it,
 * halves of a fen rounded up, so that nobody reads another sum than he pays. "--" for a price that cannot be read.
 */
export function packagePrice(price: string | number | undefined, percents: readonly number[] = []): string {
  const [, yuan, fen = ''] = /^(\d{1,9})(?:\.(\d{1,2}))?$/.exec(`${price}`) ?? []
  if (yuan === undefined) return '--'
  const sum = percents.reduce(
    (part, percent) => Math.floor((part * percent + 50) / 100),
    Number(yuan) * 100 + Number(fen.padEnd(2, '0')),
  )
  return moneyText(String(sum / 100))
}

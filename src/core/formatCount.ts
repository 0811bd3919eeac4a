/** A count as it is shown: 9999, 1.2万+, 3亿+. Whatever is no whole number reads 0. */
export function formatCount(count: string | number | undefined): string {
  const text = String(count)
  if (!/^\d+$/.test(text)) return '0'
  const number = Number(text)
  if (number >= 100_000_000) return `${Math.floor(number / 100_000_000)}亿+`
  if (number >= 10_000) return `${(number / 10_000).toFixed(1)}万+`
  return String(number)
}

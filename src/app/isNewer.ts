/** Compares versions part by part, as numbers: 3.0.10 is above 3.0.9. */
export function isNewer(version: string, than: string): boolean {
  const parts = version.split('.').map(Number)
  const others = than.split('.').map(Number)
  for (let place = 0; place < Math.max(parts.length, others.length); place++) {
    const difference = (parts[place] ?? 0) - (others[place] ?? 0)
    if (difference !== 0) return difference > 0
  }
  return false
}

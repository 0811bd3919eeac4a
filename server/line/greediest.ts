/** Those who have to go, so that the others hold `most` bytes of memory together: the ones that hold the most. */
export function greediest<T extends { size: number }>(holders: readonly T[], most: number): T[] {
  let sum = 0
  return holders
    .toSorted((one, other) => one.size - other.size)
    .filter(({ size }) => {
      sum += size
      return sum > most
    })
}

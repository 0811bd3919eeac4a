/** Neither case nor width makes a difference: `ＣＡＴ` is `cat`. */
export const plainText = (text: string) => text.normalize('NFKC').toLowerCase()

/** 杭州汉服: 杭州, 州汉, 汉服. None of a word that is short or not Chinese: it has to occur as it is. */
function pairsOf(word: string): string[] {
  const signs = /^\p{Script=Han}{3,}$/u.test(word) ? Array.from(word) : []
  return signs.slice(1).map((sign, place) => signs[place] + sign)
}

/** How much of a word occurs, from 0 to 1. */
function shareIn(text: string, word: string, pairs: readonly string[]): number {
  if (text.includes(word)) return 1
  return pairs.length && pairs.filter((pair) => text.includes(pair)).length / pairs.length
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

/**
 * Finds what has all the words. Chinese is typed without blanks, so half of a word's pairs are enough. Where nothing has as
 * much, the most similar is found.
 */
export function findByWords<T>(things: readonly T[], words: readonly string[], textOf: (thing: T) => string): T[] {
  const wanted = words.map(plainText).map((word) => ({ word, pairs: pairsOf(word) }))
  const similar = things.flatMap((thing) => {
    const text = plainText(textOf(thing))
    const shares = wanted.map(({ word, pairs }) => shareIn(text, word, pairs))
    return shares.includes(0) ? [] : [{ thing, shares }]
  })
  const fitting = similar.filter(({ shares }) => shares.every((share) => share >= 0.5))
  const most = similar.reduce((best, { shares }) => Math.max(best, sum(shares)), 0)
  const found = fitting.length > 0 ? fitting : similar.filter(({ shares }) => sum(shares) === most)
  return found.map(({ thing }) => thing)
}

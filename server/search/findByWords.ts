/** Neither case nor width makes a difference: `ＣＡＴ` is `cat`. */
export const plainText = (text: string) => text.normalize('NFKC').toLowerCase()

/** Neither letter nor digit: phones put 。 behind a word by themselves, and # or @ is copied with one. */
export const signs = /[^\p{L}\p{M}\p{N}]+/u

/**
 * The parts of a word to look for. Chinese is written without blanks, so it is split into bigrams: 杭州汉服jk is 杭州, 州汉, 汉服 and jk.
 */
function piecesOf(word: string): string[] {
  const runs = word.match(/\p{Script=Han}+|\P{Script=Han}+/gu) ?? []
  return runs.flatMap((run) => {
    const signs = /^\p{Script=Han}{3,}$/u.test(run) ? Array.from(run) : []
    return signs.length > 0 ? signs.slice(1).map((sign, index) => signs[index] + sign) : [run]
  })
}

const lengthOf = (pieces: readonly string[]) => pieces.join('').length

/** How much of a word occurs, from 0 to 1. */
function shareIn(text: string, word: string, pieces: readonly string[]): number {
  if (text.includes(word)) return 1
  return lengthOf(pieces.filter((piece) => text.includes(piece))) / lengthOf(pieces)
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

interface Found<T> {
  thing: T
  /** How much of all words occurs: 1 for each that is there as it was typed. */
  fit: number
}

/**
 * Finds the things whose text contains all words. Chinese is typed without blanks, so half of a word is enough. If nothing matches, it
 * finds the most similar things.
 */
export function findByWords<T>(
  things: readonly T[],
  words: readonly string[],
  textOf: (thing: T) => string,
): Found<T>[] {
  const wanted = words.map(plainText).map((word) => ({ word, pieces: piecesOf(word) }))
  const similar = things.flatMap((thing) => {
    const text = plainText(textOf(thing))
    const shares = wanted.map(({ word, pieces }) => shareIn(text, word, pieces))
    const fit = sum(shares)
    return fit > 0 || words.length === 0 ? [{ thing, fit, least: Math.min(1, ...shares) }] : []
  })
  const fitting = similar.filter(({ least }) => least >= 0.5)
  const most = similar.reduce((best, { fit }) => Math.max(best, fit), 0)
  return fitting.length > 0 ? fitting : similar.filter(({ fit }) => fit === most)
}

import type { Call } from '../call.ts'
import { nameOf } from '../map/divisions.ts'
import { abroad } from '../map/isSameRegion.ts'
import { plainText, signs } from './findByWords.ts'

/** Typed text is cut after this. The codes that filters append to it still count. */
const longestText = 50

const textOf = (call: Call, key: string) => call.optionalText(key, Number.POSITIVE_INFINITY) ?? ''

/** A text to search for as a whole, without punctuation around it. */
export function readText(call: Call, key: string): string {
  const text = plainText(textOf(call, key).trim().slice(0, longestText))
  const inner = new RegExp(`^${signs.source}|${signs.source}$`, 'gu')
  return text.replace(inner, '') || text
}

const isRegion = (word: string) => word === abroad || (/^\d{6,}$/.test(word) && nameOf(word) !== undefined)

/**
 * If the typed word names a category or a style, phones send its code as the first keyword, and the word itself as `text`. Only the word is
 * searched: it finds more.
 */
function keywordsOf(call: Call): string[] {
  const wordsOf = (key: string) => textOf(call, key).split(/\s+/).filter(Boolean)
  const [words, typed] = [wordsOf('keywords'), wordsOf('text')]
  return typed.length > 0 ? [...typed, ...words.slice(1)] : words
}

/** Words parted by blanks and other signs, and the codes of regions among them. */
export function readKeywords(call: Call): { words: string[]; regions: string[] } {
  const all = keywordsOf(call)
  const codes = all.filter((word) => /^\d{4,}$/.test(word))
  const text = all.filter((word) => !codes.includes(word)).join(' ')
  const parts = text.slice(0, longestText).split(signs).filter(Boolean)
  // Text of nothing but punctuation is searched as it is.
  const typed = parts.length > 0 ? parts : text.split(' ').filter(Boolean)
  const regions = codes.filter(isRegion)
  // Codes of unknown regions are dropped. But a long number alone may be a user name, for example.
  const words = [...typed, ...codes.filter((code) => code.length < 6)]
  return { words: words.length + regions.length > 0 ? words : codes, regions }
}

/** So much stands before the word: it is seen within one line. */
const before = 8

/** A text from shortly before the place where a word was found. */
export function excerptOf(text: string, word: string): string {
  const place = text.toLowerCase().indexOf(word.toLowerCase())
  if (place <= before * 2) return text
  // An emoji must not be cut in two.
  return `…${Array.from(text.slice(0, place)).slice(-before).join('')}${text.slice(place)}`
}

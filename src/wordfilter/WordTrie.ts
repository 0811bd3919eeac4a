/** A trie: a list of words, character by character. An empty node ends a word. */
export type WordTrie = Map<string, WordTrie>

/** Blanks and punctuation: what people put between the characters of a word to hide it. */
const skipCharacters = /[ -/:-@[-`{-~—‘“”…。《》（），：；？]/g

/** The form in which texts and words are compared. */
export const plainText = (text: string) => text.toLowerCase().replace(skipCharacters, '')

function add(trie: WordTrie, word: string) {
  let node = trie
  for (const character of word.split('')) {
    const next: WordTrie = node.get(character) ?? new Map()
    const isCovered = next.size === 0 && node.has(character)
    if (isCovered) return
    node.set(character, next)
    node = next
  }
  node.clear()
}

/** Where one word begins with another, only the shorter one is kept: it finds both. */
export function buildTrie(words: readonly string[]): WordTrie {
  const trie: WordTrie = new Map()
  for (const word of words.map(plainText)) if (word) add(trie, word)
  return trie
}

/** Whether a word begins at this place of a plain text. */
function hasWordAt(trie: WordTrie, text: string, start: number): boolean {
  let node = trie.get(text.charAt(start))
  for (let place = start + 1; node && node.size > 0; place++) node = node.get(text.charAt(place))
  return node !== undefined
}

export function containsWord(trie: WordTrie, text: string): boolean {
  const plain = plainText(text)
  for (let start = 0; start < plain.length; start++) if (hasWordAt(trie, plain, start)) return true
  return false
}

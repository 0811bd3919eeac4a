import { buildTrie } from './WordTrie'
import lists from './words.txt?raw'

/** The words under "[name]" in the file. */
function wordsOf(name: string): string[] {
  const start = lists.indexOf(`[${name}]`) + name.length + 2
  const end = lists.indexOf('[', start)
  return lists.slice(start, end < 0 ? undefined : end).split('\n')
}

/** The words that users may not write. */
export const sensitiveWordTrie = buildTrie([...wordsOf('added'), ...wordsOf('sensitive')])

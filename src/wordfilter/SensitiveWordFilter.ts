import { AppLogger } from '@/core/AppLogger'
import { showToast } from '@/platform/showToast'
import { containsWord, type WordTrie } from './WordTrie'

export enum FilterType {
  sensitive,
  pass,
}

interface CheckOptions {
  /** What the text is, for the message to the user: "评论". */
  prefix?: string
  /** Without it the caller tells the user himself. */
  hasToast?: boolean
}

/** Without the list people can still talk. */
const patience = 2000

let loading: Promise<void> | undefined

async function loadWords() {
  try {
    const { sensitiveWordTrie } = await import('./wordTries')
    SensitiveWordFilter.wordTable = sensitiveWordTrie
  } catch (error) {
    // Without the list people can still talk. The next text asks for it again.
    loading = undefined
    AppLogger.error(error, 'SensitiveWordFilter.load')
  }
}

/** Finds listed words in what a user is about to send, also inside of longer words. */
export const SensitiveWordFilter = {
  /** Every text passes until the list is here. */
  wordTable: new Map() as WordTrie,

  /** Fetches the list once. */
  load(): Promise<void> {
    loading ??= loadWords()
    return loading
  },

  /** Wait for it before a check. A line that hangs holds nobody up for long. */
  async prepare() {
    await Promise.race([SensitiveWordFilter.load(), new Promise((resolve) => setTimeout(resolve, patience))])
  },

  check(text: string, { prefix = '', hasToast = true }: CheckOptions = {}): FilterType {
    if (SensitiveWordFilter.isClean(text)) return FilterType.pass
    if (hasToast) showToast(`${prefix}不能含有敏感词组内容!`)
    return FilterType.sensitive
  },

  isClean: (text: string) => !containsWord(SensitiveWordFilter.wordTable, text),
}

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
  /** Shows the user a message. With false, the caller has to do that. */
  hasToast?: boolean
}

/** How long a check waits for the list, in milliseconds. */
const patience = 2000

let loading: Promise<void> | undefined

async function loadWords() {
  try {
    const { sensitiveWordTrie } = await import('./wordTries')
    SensitiveWordFilter.wordTable = sensitiveWordTrie
  } catch (error) {
    // Without the list every text passes, so that users can still write. The next text loads it again.
    loading = undefined
    AppLogger.error(error, 'SensitiveWordFilter.load')
  }
}

/** Finds listed words in what a user is about to send, also inside of longer words. */
export const SensitiveWordFilter = {
  /** Empty until the list is loaded: every text passes. */
  wordTable: new Map() as WordTrie,

  /** Fetches the list once. */
  load(): Promise<void> {
    loading ??= loadWords()
    return loading
  },

  /** Await it before a check. On a slow network it gives up after a while, and the text passes. */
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

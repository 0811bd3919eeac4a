import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

/** The placeholder of an empty search field. */
export const searchHint = '搜索「杭州汉服旅拍」试试'

/**
 * Asks the user what to search for, and calls `search` with the word, unless the page was closed without one. `hint_text` is searched for
 * if nothing is typed.
 */
export async function askForSearch(search: (word: string) => void, hint_text?: string) {
  const word = await navigator.push(RouteTable.searchPage, { hint_text })
  if (typeof word === 'string' && word.trim() !== '') search(word)
}

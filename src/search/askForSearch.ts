import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

/** Stands in an empty search field. */
export const searchHint = '搜索「杭州汉服旅拍」试试'

/** Lets the user type in or choose what to search. Nothing happens if he does not. `hint_text` is found without typing. */
export async function askForSearch(search: (word: string) => void, hint_text?: string) {
  const word = await navigator.push(RouteTable.searchPage, { hint_text })
  if (typeof word === 'string' && word.trim() !== '') search(word)
}

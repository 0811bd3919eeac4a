import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

/** Asks the user for a circle's name, and calls `search` with it, unless the page was closed without one. */
export async function askForCircle(search: (word: string) => void) {
  const word = await navigator.push(RouteTable.exploreCircleSearchAndHot)
  if (typeof word === 'string') search(word)
}

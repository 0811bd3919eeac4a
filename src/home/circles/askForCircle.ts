import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

/** Lets the user type in or choose what to search. Nothing happens if he does not. */
export async function askForCircle(search: (word: string) => void) {
  const word = await navigator.push(RouteTable.exploreCircleSearchAndHot)
  if (typeof word === 'string') search(word)
}

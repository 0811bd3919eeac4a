import { navigator } from './navigator'

/**
 * Is this answer still wanted? Remembers a page, the one on top unless told otherwise, and on the main page its tab. The
 * result tells whether the user is still there. Ask it before an answer opens or closes a page: it would tear him out of what
 * he does now.
 */
export function rememberPlace(page = navigator.top?.key): () => boolean {
  const { mainTab } = navigator
  return () => navigator.top?.key === page && (navigator.canPop || navigator.mainTab === mainTab)
}

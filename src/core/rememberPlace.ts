import { navigator } from './navigator'

/**
 * Remembers where the user is: the page, by default the one on top, and on the main page its tab. The result tells whether the
 * user is still there. Ask it before a late answer opens or closes a page: the user may be busy elsewhere by then.
 */
export function rememberPlace(page = navigator.top?.key): () => boolean {
  const { mainTab } = navigator
  return () => navigator.top?.key === page && (navigator.canPop || navigator.mainTab === mainTab)
}

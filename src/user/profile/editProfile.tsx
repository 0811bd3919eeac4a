import { navigator } from '@/core/navigator'
import { AppGlobals } from '@/models/AppGlobals'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import { LoadedPage } from '@/ui/visual/LoadedPage'

const loadEditor = () => import('./EditProfilePage').then((file) => file.EditProfilePage)

/**
 * Opens the editor of one's own profile. Whoever goes back has changed his mind, also after a reload; what waits since a failed
 * save stays, unless he has dropped it there. A photographer has more to tell than a customer.
 */
export async function editProfile(isPhotographer: boolean) {
  const before = DraftStore.read(profileDraft)
  const isSaved = await navigator.pushPage(<LoadedPage load={loadEditor} args={{ isPhotographer }} />)
  const isWaiting = DraftStore.read(profileDraft)?.isSaved
  // A session that has ended took the page with it: its writer finds all again.
  if (!isSaved && AppGlobals.currentUser) DraftStore.write(profileDraft, isWaiting ? before : undefined)
}

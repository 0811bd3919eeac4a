import { navigator } from '@/core/navigator'
import { AppGlobals } from '@/models/AppGlobals'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import { LoadedPage } from '@/ui/visual/LoadedPage'

const loadEditor = () => import('./EditProfilePage').then((file) => file.EditProfilePage)

/**
 * Opens the editor of the user's own profile. Back discards new changes, even after a reload. Changes that wait since a failed save
 * stay, unless the user has discarded them in the editor. Photographers have more fields than customers.
 */
export async function editProfile(isPhotographer: boolean) {
  const before = DraftStore.read(profileDraft)
  const isSaved = await navigator.pushPage(<LoadedPage load={loadEditor} args={{ isPhotographer }} />)
  const isWaiting = DraftStore.read(profileDraft)?.isSaved
  // If the page has closed because the session has ended, the draft stays for the next login.
  if (!isSaved && AppGlobals.currentUser) DraftStore.write(profileDraft, isWaiting ? before : undefined)
}

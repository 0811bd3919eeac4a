import { photoLibrary } from '@/platform/media/photoLibrary'
import { applicationDraft, DraftStore } from '@/storage/DraftStore'
import { heldPhotos } from './heldPhotos'

/**
 * Deletes the application to become a photographer from the phone, with its identity card. Call it when the server has one: no form opens
 * by then that would delete its own draft, as one written while the upload was waiting, or left from before the user applied elsewhere.
 */
export async function dropApplication() {
  DraftStore.write(applicationDraft, undefined)
  await photoLibrary.dropWithheld(await heldPhotos())
}

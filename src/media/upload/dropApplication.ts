import { photoLibrary } from '@/platform/media/photoLibrary'
import { applicationDraft, DraftStore } from '@/storage/DraftStore'
import { heldPhotos } from './heldPhotos'

/**
 * Deletes the draft of the application to become a photographer from the phone, with its identity card. Call it when the server has an
 * application of this user. The phone may still have a draft then: its form stays open while the upload waits, and users can apply on
 * another phone.
 */
export async function dropApplication() {
  DraftStore.write(applicationDraft, undefined)
  await photoLibrary.dropWithheld(await heldPhotos())
}

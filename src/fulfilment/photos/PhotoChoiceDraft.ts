import { AppLogger } from '@/core/AppLogger'
import { listOf, mapOf, recordOf, text } from '@/models/decodeRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'

/** A customer's choice among the photos of an order, as long as it has not been sent. Photos go by their addresses. */
export class PhotoChoiceDraft extends recordOf({
  /** Missing until he changes something: the choice that was sent before holds. */
  marked: listOf(text),
  wishes: mapOf(text),
  /**
   * The choices on the server that the marks know of: the one that they began from, and one that was sent and may have arrived
   * though its answer got lost. Another one comes from another phone.
   */
  known: listOf(text),
  /** The photo at the top of the screen. */
  place: text,
  /** Titles of the groups that are shown large. */
  large: listOf(text),
}) {
  static read(thing: string): PhotoChoiceDraft {
    try {
      return PhotoChoiceDraft.fromJson(DraftStore.read(thing) ?? {})
    } catch (error) {
      AppLogger.error(error, 'PhotoChoiceDraft')
      return new PhotoChoiceDraft()
    }
  }

  forgetMarks() {
    Object.assign(this, { marked: undefined, wishes: undefined, known: undefined })
  }

  takeMarks(photos: readonly UploadedImage[]) {
    const address = ({ img_url = '' }: UploadedImage) => img_url
    this.marked = photos.filter(({ selected }) => selected).map(address)
    this.wishes = Object.fromEntries(
      photos.flatMap((photo) => (photo.requirement ? [[address(photo), photo.requirement]] : [])),
    )
  }
}

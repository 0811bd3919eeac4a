import { AppLogger } from '@/core/AppLogger'
import { listOf, mapOf, recordOf, text } from '@/models/decodeRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import type { ChosenPhoto } from '@/orders/OrderApi'
import { DraftStore } from '@/storage/DraftStore'

const addressOf = ({ img_url = '' }: UploadedImage) => img_url

/** As the server is told. */
export const choiceOf = (photos: readonly UploadedImage[]): ChosenPhoto[] =>
  photos.map((photo) => ({ url: addressOf(photo), requirement: photo.requirement ?? '' }))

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

  /** Reads marks and wishes from the records. `sent`: the choice on the server. */
  takeMarks(photos: readonly UploadedImage[], sent: readonly ChosenPhoto[]) {
    this.marked = photos.filter(({ selected }) => selected).map(addressOf)
    this.wishes = Object.fromEntries(
      photos.flatMap((photo) => (photo.requirement ? [[addressOf(photo), photo.requirement]] : [])),
    )
    this.known ??= [JSON.stringify(sent)]
  }

  /** A choice leaves to take the place of `sent`. */
  noteSending(choice: readonly ChosenPhoto[], sent: readonly ChosenPhoto[]) {
    const known = [...(this.known ?? []), JSON.stringify(sent), JSON.stringify(choice)]
    this.known = [...new Set(known)].slice(-3)
  }

  /**
   * Writes marks and wishes into the records. What waits on this phone holds over what was sent before, unless another phone has
   * sent something since. Photos that have gone take their marks with them. Tells what the customer has to know of that.
   */
  mark(photos: readonly UploadedImage[], sent: readonly UploadedImage[]): string | undefined {
    const isOutdated = sent.length > 0 && this.known?.includes(JSON.stringify(choiceOf(sent))) === false
    if (isOutdated) Object.assign(this, { marked: undefined, wishes: undefined, known: undefined })
    const present = new Set(photos.map(addressOf))
    const lost = this.marked?.filter((address) => !present.has(address)).length
    this.marked = this.marked?.filter((address) => present.has(address))
    const chosen = new Set(this.marked ?? sent.map(addressOf))
    const sentWishes = new Map(sent.map((photo) => [addressOf(photo), photo.requirement]))
    for (const photo of photos) {
      const address = addressOf(photo)
      photo.selected = chosen.has(address)
      photo.requirement = this.wishes ? this.wishes[address] : sentWishes.get(address)
    }
    if (isOutdated) return '您在其他手机上重新选过照片，现在以那次为准'
    return lost ? `您选中的${lost}张照片已被摄影师删除` : undefined
  }
}

import { AppLogger } from '@/core/AppLogger'
import { listOf, mapOf, recordOf, text } from '@/models/decodeRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import type { ChosenPhoto } from '@/orders/OrderApi'
import { DraftStore } from '@/storage/DraftStore'

const addressOf = ({ img_url = '' }: UploadedImage) => img_url

/** The choice as the server gets it. */
export const choiceOf = (photos: readonly UploadedImage[]): ChosenPhoto[] =>
  photos.map((photo) => ({ url: addressOf(photo), requirement: photo.requirement ?? '' }))

/** A customer's choice among the photos of an order that has not been sent yet. Photos are identified by their addresses. */
export class PhotoChoiceDraft extends recordOf({
  /** Undefined until the customer changes something: until then, the choice on the server counts. */
  marked: listOf(text),
  wishes: mapOf(text),
  /**
   * Choices of this phone that the server may hold: the one that the marks began from, and those that were sent, for they may have arrived
   * though the answer was lost. Any other one comes from another phone.
   */
  known: listOf(text),
  /** The photo at the top of the screen. */
  place: text,
}) {
  static read(thing: string): PhotoChoiceDraft {
    try {
      return PhotoChoiceDraft.fromJson(DraftStore.read(thing) ?? {})
    } catch (error) {
      AppLogger.error(error, 'PhotoChoiceDraft')
      return new PhotoChoiceDraft()
    }
  }

  /** Reads marks and notes from the records. `sent`: the choice on the server. */
  takeMarks(photos: readonly UploadedImage[], sent: readonly ChosenPhoto[]) {
    this.marked = photos.filter(({ selected }) => selected).map(addressOf)
    this.wishes = Object.fromEntries(
      photos.flatMap((photo) => (photo.requirement ? [[addressOf(photo), photo.requirement]] : [])),
    )
    this.known ??= [JSON.stringify(sent)]
  }

  /** Call it before `choice` is sent to replace `sent`. */
  noteSending(choice: readonly ChosenPhoto[], sent: readonly ChosenPhoto[]) {
    const known = [...(this.known ?? []), JSON.stringify(sent), JSON.stringify(choice)]
    this.known = [...new Set(known)].slice(-3)
  }

  /**
   * Writes marks and notes into the records. The draft goes before the choice on the server, unless another phone has sent that since.
   * Marks of deleted photos are dropped. Returns a message if the customer has lost marks by that.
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

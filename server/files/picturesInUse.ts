import { picturesIn } from '../entries/picturesIn.ts'
import type { Relations } from '../relations.ts'
import { field } from '../store/RecordFile.ts'
import type { Store } from '../store/store.ts'
import type { Picture } from '../tables/pictures.ts'

const addressesOf = ({ pictures }: { pictures: readonly Picture[] }) => pictures.map(({ url }) => url)

/** Chats show public pictures in this size. */
export const copyForChats = (address: string) => `${address}_720x720`

/** Pictures of the service itself, such as banners: always served. */
const ownPictures = /^files\/seed\/((start|login|banner|invite|ticket|wechat)-\ds?|direct-sale)\.jpg$/

/**
 * Which pictures are still shown anywhere. Others are not served, even to users who know the address: they were deleted, replaced, or
 * removed by the staff.
 */
export class PicturesInUse {
  private readonly entries
  private readonly users
  private readonly bookings
  private readonly originals
  private readonly drafts
  private readonly applications
  private readonly feedbacks

  constructor(
    private readonly store: Store,
    private readonly relations: Relations,
  ) {
    const { tables } = store
    this.entries = tables.entries.indexBy((entry) =>
      entry.isDeleted ? [] : addressesOf({ pictures: picturesIn(entry) }),
    )
    this.users = tables.accounts.indexBy(({ photo }) => photo)
    this.bookings = tables.bookings.indexBy(({ cover }) => addressesOf({ pictures: cover }))
    this.originals = tables.orderPhotos.indexBy(({ picture }) => picture.original)
    this.drafts = tables.drafts.indexBy(addressesOf)
    this.applications = tables.applications.indexBy(addressesOf)
    this.feedbacks = tables.feedbacks.indexBy(addressesOf)
  }

  has(address: string): boolean {
    const { entries, orderPhotos, looseUploads, circles, messages } = this.store.tables
    const places = [this.users, this.bookings, this.originals, this.applications, this.feedbacks]
    const [, circle = ''] = /^files\/seed\/circle-(\w+)\.jpg$/.exec(address) ?? []
    return (
      orderPhotos.has(address) ||
      // Uploaded for a text that is not published yet.
      looseUploads.get(address)?.isNamed === false ||
      places.some((lookup) => lookup.count(address) > 0) ||
      this.entries.first(address, (entry) => !this.relations.isTakenDown(entry)) !== undefined ||
      // Once its entry exists, a draft no longer counts: the entry may show fewer pictures.
      this.drafts.first(address, ({ id }) => !entries.has(id)) !== undefined ||
      circles.has(circle) ||
      ownPictures.test(address) ||
      messages.count(`${field('media')} = ?`, copyForChats(address)) > 0
    )
  }

  /** The full-size file of a photo, which its two sides can download. */
  isOriginal = (address: string) => this.originals.count(address) > 0

  /** Pictures of applications, with identity cards among them: only the staff see them, and no cache may keep them. */
  isSecret = (address: string) =>
    this.applications.count(address) > 0 ||
    this.drafts.first(address, ({ kind }) => kind === 'application') !== undefined
}

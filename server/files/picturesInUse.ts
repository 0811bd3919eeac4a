import { picturesIn } from '../entries/picturesIn.ts'
import type { Relations } from '../relations.ts'
import { field } from '../store/RecordFile.ts'
import type { Store } from '../store/store.ts'
import type { Picture } from '../tables/pictures.ts'

const addressesOf = ({ pictures }: { pictures: readonly Picture[] }) => pictures.map(({ url }) => url)

/** Chats show public pictures in this size. */
export const copyForChats = (address: string) => `${address}_720x720`

/** What the service shows of itself: drawn for whoever asks. */
const ownPictures = /^files\/seed\/((start|login|banner|invite|ticket|wechat)-\ds?|direct-sale)\.jpg$/

/**
 * Which pictures are shown anywhere. Others have no address any more, though many may know it: what was deleted, taken away by the
 * staff, or replaced.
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
      // It waits for the text that will name it.
      looseUploads.get(address)?.isNamed === false ||
      places.some((lookup) => lookup.count(address) > 0) ||
      this.entries.first(address, (entry) => !this.relations.isTakenDown(entry)) !== undefined ||
      // What has come of a draft may show less by now.
      this.drafts.first(address, ({ id }) => !entries.has(id)) !== undefined ||
      circles.has(circle) ||
      ownPictures.test(address) ||
      messages.count(`${field('media')} = ?`, copyForChats(address)) > 0
    )
  }

  /** Nothing on its way may keep an identity card. */
  isSecret = (address: string) =>
    this.applications.count(address) > 0 ||
    this.drafts.first(address, ({ kind }) => kind === 'application') !== undefined
}

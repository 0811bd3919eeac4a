/*
 * Turns a record into the map text of a chat card. `describe` brings the differently named fields
 * of each kind to one set of keys, then `forwardCard` adds the address of the first picture and
 * writes the text.
 */
import { entryKinds } from '@/agreed/entryKinds'
import { toMapText } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesShareContent } from './SeriesShareContent'

/** What can be forwarded to a chat as a card. */
export type Forwardable = FeedEntry | CircleItem | SeriesShareContent

/**
 * Goes by class, so a plain object with the same fields does not pass.
 */
export const isForwardable = (record: object): record is Forwardable =>
  record instanceof FeedEntry || record instanceof CircleItem || record instanceof SeriesShareContent

function describe(record: Forwardable) {
  if (record instanceof CircleItem) {
    // A circle's card names the signed-in user, who does the inviting. With nobody signed in,
    // these fields are undefined.
    const { username, photo_url: photo, nickname, location: place_name } = AppGlobals.currentUser ?? {}
    const { circle_id: nid, invitation: title } = record
    return { username, nid, nid_type: entryKinds.circle, title, photo, nickname, place_name }
  }
  if (record instanceof SeriesShareContent) {
    const { username, spuId: nid, title, photo, nickname, place: place_name } = record
    return { username, nid, nid_type: entryKinds.series, title, photo, nickname, place_name }
  }
  const { username, id: nid, type: nid_type, title, photo, nickname, place: place_name } = record
  const entry = { username, nid, nid_type, title, photo, nickname, place_name }
  // Only works carry `forward_type`: 1 for a recommended one, 0 for any other share kind or none.
  return record instanceof WorksItem ? { ...entry, forward_type: record.shareKind === 'recommended' ? 1 : 0 } : entry
}

/**
 * Entries and circles may lack `imgs`, which leaves the card without a picture.
 */
const imagesOf = (record: Forwardable) => (record instanceof SeriesShareContent ? record.images : record.imgs)

/** The card that stands for a record in a chat, as map text: see `ForwardNotice`. */
export const forwardCard = (record: Forwardable): string =>
  toMapText({ ...describe(record), img: imagesOf(record)?.[0]?.img_url })

import { toMapText } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesShareContent } from './SeriesShareContent'

/** What can be passed on in a chat. */
export type Forwardable = FeedEntry | CircleItem | SeriesShareContent

export const isForwardable = (record: object): record is Forwardable =>
  record instanceof FeedEntry || record instanceof CircleItem || record instanceof SeriesShareContent

function describe(record: Forwardable) {
  if (record instanceof CircleItem) {
    const { username, photo_url: photo, nickname, location: place_name } = AppGlobals.currentUser ?? {}
    return { username, nid: record.circle_id, nid_type: '6', title: record.invitation, photo, nickname, place_name }
  }
  if (record instanceof SeriesShareContent) {
    const { username, spuId: nid, title, photo, nickname, place: place_name } = record
    return { username, nid, nid_type: '5', title, photo, nickname, place_name }
  }
  const { username, id: nid, type: nid_type, title, photo, nickname, place: place_name } = record
  const entry = { username, nid, nid_type, title, photo, nickname, place_name }
  return record instanceof WorksItem ? { ...entry, forward_type: record.shareKind ?? 0 } : entry
}

const imagesOf = (record: Forwardable) => (record instanceof SeriesShareContent ? record.images : record.imgs)

/** The card that stands for a record in a chat, as map text: see `ForwardNotice`. */
export const forwardCard = (record: Forwardable): string =>
  toMapText({ ...describe(record), img: imagesOf(record)?.[0]?.img_url })

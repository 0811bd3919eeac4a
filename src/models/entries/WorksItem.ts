import { fromKeys, listOf, recordOf, required, text } from '@/models/decodeRecord'
import { FeedEntry } from './FeedEntry'

/** A photographer's work. */
export class WorksItem extends recordOf(
  {
    id: fromKeys(text, 'works_id'),
    /** "0" his own, "1" a guest piece: pictures of an order. */
    works_type: text,
    camerist_id: text,
    custom_id: text,
    title: text,
    text,
    tags: required(listOf(text)),
    place_name: text,
    place_lal: text,
    /** The series that it was made with. */
    relate_id: text,
    relate_title: text,
    category: text,
    make_tm: text,
    upload_tm: text,
  },
  FeedEntry,
) {
  /** Who shared the link that opened it. */
  shareUser?: string
  /** By a friend, before it is shared and after it was opened: both get something back for a booking. */
  shareKind?: 'recommended'

  override get canBeDeleted() {
    return true
  }
}

import { entryKinds } from '@/agreed/entryKinds'
import { fromKeys, listOf, recordOf, required, text } from '@/models/decodeRecord'
import { FeedEntry } from './FeedEntry'

/** A photographer's work. */
export class WorksItem extends recordOf(
  {
    id: fromKeys(text, 'works_id'),
    /** "0": the photographer's own work. "1": a guest piece, with pictures of an order. */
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
  override type?: string = entryKinds.work
  /** The user who shared the link by which the work was opened. */
  shareUser?: string
  /** Recommended to a friend: both users get a cashback for a booking. Set before the link is shared, and after it was opened. */
  shareKind?: 'recommended'

  override get canBeDeleted() {
    return true
  }
}

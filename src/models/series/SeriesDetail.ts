import { entryKinds } from '@/agreed/entryKinds'
import { fromKeys, recordOf, text } from '@/models/decodeRecord'
import { FeedEntry } from '@/models/entries/FeedEntry'

/** A series among the entries of a feed. Its page asks for the rest. */
export class SeriesDetail extends recordOf(
  {
    id: fromKeys(text, 'spu_id'),
    title: text,
    /** What is shared: the description. */
    text,
    place_name: text,
    upload_tm: text,
  },
  FeedEntry,
) {
  override type?: string = entryKinds.series
}

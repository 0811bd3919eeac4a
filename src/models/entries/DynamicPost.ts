import { fromKeys, listOf, recordOf, text } from '@/models/decodeRecord'
import { FeedEntry } from './FeedEntry'

/** A short post. */
export class DynamicPost extends recordOf(
  {
    id: fromKeys(text, 'saysome_id'),
    text,
    tags: listOf(text),
    location: text,
    place_name: text,
    lal: text,
    make_tm: text,
    upload_tm: text,
  },
  FeedEntry,
) {}

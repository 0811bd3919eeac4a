/*
 * Turns raw JSON from a mixed feed into the record class for its kind. The `type` picks a row of
 * the table, and that class then reads the whole object.
 */
import { rowOf } from '@/agreed/codes'
import { type EachEntryKind, entryKinds } from '@/agreed/entryKinds'
import { DecodeError } from '@/models/decodeRecord'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { ArticleItem } from './ArticleItem'
import { DynamicPost } from './DynamicPost'
import type { FeedEntry } from './FeedEntry'
import { StoryItem } from './StoryItem'
import { WorksItem } from './WorksItem'

/** Circles and comments are in no feed. */
const records: EachEntryKind<{ fromJson(json: unknown): FeedEntry } | undefined> = {
  work: WorksItem,
  post: DynamicPost,
  article: ArticleItem,
  story: StoryItem,
  series: SeriesDetail,
  circle: undefined,
  comment: undefined,
}

/** Reads an entry of any kind by its `type`. */
export function readFeedEntry(json: unknown): FeedEntry {
  // For null or undefined JSON, `type` is undefined instead of the destructuring throwing.
  const { type } = (json ?? {}) as { type?: unknown }
  const Kind = rowOf(entryKinds, records, type)
  // Circles and comments end here too, since their rows hold no class.
  if (!Kind) throw new DecodeError(`unknown kind of entry: ${type}`)
  return Kind.fromJson(json)
}

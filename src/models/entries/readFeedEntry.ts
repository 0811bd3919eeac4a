import { DecodeError } from '@/models/decodeRecord'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { ArticleItem } from './ArticleItem'
import { DynamicPost } from './DynamicPost'
import type { FeedEntry } from './FeedEntry'
import { StoryItem } from './StoryItem'
import { WorksItem } from './WorksItem'

const kinds = new Map<unknown, { fromJson(json: unknown): FeedEntry }>([
  ['1', WorksItem],
  ['2', DynamicPost],
  ['3', ArticleItem],
  ['4', StoryItem],
  ['5', SeriesDetail],
])

/** Reads an entry of any kind by its `type`. */
export function readFeedEntry(json: unknown): FeedEntry {
  const { type } = (json ?? {}) as { type?: unknown }
  const Kind = kinds.get(type)
  if (!Kind) throw new DecodeError(`unknown kind of entry: ${type}`)
  return Kind.fromJson(json)
}

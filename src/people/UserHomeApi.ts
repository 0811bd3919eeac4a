/*
 * Maps the paths of a user's lists to their decoders and leaves the loading to `PagedApi`.
 */
import { record } from '@/models/decodeRecord'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesCard } from '@/models/series/SeriesCard'
import { SeriesSummary } from '@/models/series/SeriesSummary'
import { byUsername, PagedApi, shiftedWindow } from '@/net/PagedApi'

/** The lists of one user: published entries, likes and wishes. */
export class UserHomeApi extends PagedApi {
  /**
   * Each list is queried by username. The likes alone set a `window`, and they use `readFeedEntry`
   * instead of a decoder for one fixed record type.
   */
  protected readonly lists = {
    '/usr/series_show/': { read: record(SeriesSummary), query: byUsername },
    '/usr/works_show/': { read: record(WorksItem), query: byUsername },
    '/usr/my_story/': { read: record(StoryItem), query: byUsername },
    '/usr/my_thumb_up/': { read: readFeedEntry, query: byUsername, window: shiftedWindow },
    '/usr/my_wish/': { read: record(SeriesCard), query: byUsername },
  }
}

/*
 * Describes the three searches of this feature, for works, series and users, by the model that
 * reads their entries and the query they send.
 */
import { record } from '@/models/decodeRecord'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { UserProfile } from '@/models/UserProfile'
import { closedWindow, PagedApi, windowPlace } from '@/net/PagedApi'

/**
 * Any key in `choice` besides `keywords` counts as a filter. Filters are spread last, so one named
 * like a field of `windowPlace` would replace it.
 */
const query = (choice: unknown) => {
  const { keywords, ...filters } = choice as Record<string, unknown>
  return { keywords, ...windowPlace, ...filters }
}

/** Search results for words and filters. */
export class SearchApi extends PagedApi {
  protected readonly lists = {
    '/search/search_works/': { read: record(WorksItem), query, window: closedWindow },
    '/search/mainsearch/': { read: record(SeriesFeedItem), query, window: closedWindow },
    '/search/search_camerist/': { read: record(UserProfile), query, window: closedWindow },
  }
}

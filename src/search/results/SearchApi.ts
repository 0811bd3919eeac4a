import { record } from '@/models/decodeRecord'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { UserProfile } from '@/models/UserProfile'
import { closedWindow, PagedApi } from '@/net/PagedApi'

/** What is found by words and filters. */
export class SearchApi extends PagedApi {
  protected readonly lists = {
    '/search/search_works/': { read: record(WorksItem), window: closedWindow },
    '/search/mainsearch/': { read: record(SeriesFeedItem), window: closedWindow },
    '/search/search_camerist/': { read: record(UserProfile), window: closedWindow },
  }
}

import { record } from '@/models/decodeRecord'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { CommentItem } from '@/models/entries/CommentItem'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { closedWindow, PagedApi, windowPlace } from '@/net/PagedApi'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'

const nearby = '/main/around_recommend/'
/** In kilometres. */
const nearbyRadius = 50

/** The lists of the home area. */
export class HomeApi extends PagedApi {
  /** The phone's location, kept for all pages until the next refresh: another one would shift the entries between pages. */
  private place?: LocationResult

  protected readonly lists = {
    '/main/recommend/': { read: readFeedEntry },
    '/main/dynamic_range/': { read: readFeedEntry },
    [nearby]: {
      read: record(SeriesFeedItem),
      query: () => {
        const { latitude, longitude } = this.place?.position ?? {}
        return { lat: latitude, lon: longitude, radius: nearbyRadius }
      },
    },
    '/main/camerist_rank/': {
      read: record(CameristSummary),
      window: closedWindow,
      query: (choice: unknown) => ({ ...windowPlace, ...(choice as object) }),
      leading: 'my_rank',
    },
    /** The comments of one entry, by its id. */
    '/comments/comment_area/': {
      read: record(CommentItem),
      window: closedWindow,
      query: (nid: unknown) => ({ nid }),
    },
  }

  override async fetchPage(path: string, page: number, params?: unknown) {
    if (path === nearby && page === 1) this.place = await getCurrentLocation()
    if (path === nearby && !this.place?.position) return undefined
    return super.fetchPage(path, page, params)
  }

  /** The location was requested, but not provided: the user has to permit it. */
  get isPlaceRefused(): boolean {
    return this.place !== undefined && !this.place.position
  }
}

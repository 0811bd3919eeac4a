import { decodeList, record } from '@/models/decodeRecord'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { ImageItem } from '@/models/ImageItem'
import { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { closedWindow, PagedApi } from '@/net/PagedApi'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'

/** What a like is about: an entry (0), a comment (1) or a reply (2). */
export interface LikeRequest {
  type: 0 | 1 | 2
  [key: string]: unknown
}

export interface CommentRequest {
  /** The entry and its kind. */
  nid?: string
  nid_type?: string
  /** Whom it answers: the author of the entry, or of a comment. */
  to_user?: string
  to_user_nickname?: string
  comment: string
  /** Makes it a reply in this floor. */
  floor_id?: number
}

const likePaths = ['/usr/like_works/', '/comments/comment_like/', '/comments/comment_sec_like/'] as const

const nearby = '/main/around_recommend/'
/** In kilometres. */
const nearbyRadius = 50

/** The requests of the home area, and the likes and follows of all areas. */
export class HomeApi extends PagedApi {
  /** It holds for all pages until the next refresh: another place would shift them. */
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
      leading: (body: Readonly<Record<string, unknown>>) => body.my_rank,
    },
  }

  override async fetchPage(path: string, page: number, params?: unknown, gone?: number) {
    if (path === nearby && page === 1) this.place = await getCurrentLocation()
    if (path === nearby && !this.place?.position) return undefined
    return super.fetchPage(path, page, params, gone)
  }

  /** The user does not let the app know where he is. */
  get isPlaceRefused(): boolean {
    return this.place !== undefined && !this.place.position
  }

  /** A toggle: follows a user, or no longer. */
  async postMyFocus(username: string): Promise<boolean> {
    return (await ApiClient.post('/usr/my_focus/', { focus_user: username }, { toast: true })).ok
  }

  /** A toggle. The new count of an entry, "1" for a comment, nothing when the server did not take it. */
  async likeContent(like: LikeRequest): Promise<string | undefined> {
    const response = await ApiClient.post(likePaths[like.type], like, { toast: true })
    if (!response.ok) return undefined
    if (like.type > 0) return '1'
    const count = (response.data as { content_liked_cnt?: unknown } | undefined)?.content_liked_cnt
    return count === undefined ? undefined : String(count)
  }

  /** Answers with the number of the new comment. */
  postComment(comment: CommentRequest) {
    return ApiClient.post(comment.floor_id ? '/comments/comment_area_detail/' : '/comments/comment_area/', comment)
  }

  async fetchBanners(): Promise<ImageItem[] | undefined> {
    const { data } = await ApiClient.get('/main/rotation/')
    const { rotation_short = {}, rotation_long = {} } = (data ?? {}) as Record<string, Record<string, string>>
    const names = Object.keys(rotation_short)
    if (names.length === 0) return undefined
    return names.map((name) => ImageItem.of({ name, img_url: rotation_long[name] }))
  }

  async fetchBestToday(): Promise<UserProfile[] | undefined> {
    const { data } = await ApiClient.get('/main/best_today/')
    return Array.isArray(data) ? decodeList(data, (entry) => UserProfile.fromJson(entry)) : undefined
  }
}

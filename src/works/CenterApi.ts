import { decodeList, record } from '@/models/decodeRecord'
import { StoryItem } from '@/models/entries/StoryItem'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSummary } from '@/models/series/SeriesSummary'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { PagedApi } from '@/net/PagedApi'
import { UserApi } from '@/people/UserApi'

export interface LoadedSeries {
  detail: SeriesPageRecord
  /** The photographer. */
  user: UserProfile
  /** Other series of the photographer. */
  other: SeriesSummary[]
  /** The user would get the first-order discount. */
  isFirstOrder: boolean
}

/** The requests of a series' page. */
export class CenterApi extends PagedApi {
  protected readonly lists = {
    '/comments/all_story/': { read: record(StoryItem) },
    '/works/series_wall/': { read: record(UploadedImage), endsShort: true },
  }

  /** Null if it has been deleted. `username`: its photographer, named by the series editor alone. */
  async fetchSeriesDetail(spu_id: string, username?: string): Promise<LoadedSeries | null | undefined> {
    const firstOrder = this.checkFirstOrder(spu_id)
    const response = await ApiClient.get('/works/series/', { spu_id, username })
    if (response.isUnanswered) return undefined
    if (!response.data) return null
    // Not every server repeats the id in its answer.
    const detail: SeriesPageRecord = { ...response.data, spu_id }
    const [user, other] = await Promise.all([this.fetchUserInfo(detail), this.fetchOtherSeries(detail)])
    return { detail, user, other, isFirstOrder: await firstOrder }
  }

  /** The photographer of a series. If the profile cannot be loaded, the series itself has enough to name and reach them. */
  async fetchUserInfo({ camerist_id: username = '', nickname, photo }: SeriesPageRecord): Promise<UserProfile> {
    const found = await UserApi.fetchUserCenter(username)
    return found ?? UserProfile.of({ username, nickname, photo_url: photo })
  }

  async fetchOtherSeries({ camerist_id: username, spu_id }: SeriesPageRecord): Promise<SeriesSummary[]> {
    const { data } = await ApiClient.get('/usr/series_show/', { username })
    const all = decodeList([data ?? []].flat(), (record) => SeriesSummary.fromJson(record))
    return all.filter((series) => series.is_online === '0' && series.spu_id !== spu_id)
  }

  async checkFirstOrder(spu_id: string): Promise<boolean> {
    return (await ApiClient.get('/activity/a4_is_first_order/', { spu_id })).data === '1'
  }
}

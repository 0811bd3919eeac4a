/*
 * Fetches what the page of a series needs: its record, its photographer, the other series by the
 * same photographer, and whether an order would be the first. The paged lists come from the base
 * class, which finds the reader for a path in `lists`. Callers can tell a request without an
 * answer, undefined, from an answer with nothing in it.
 */
import { decodeList, record } from '@/models/decodeRecord'
import { StoryItem } from '@/models/entries/StoryItem'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSummary } from '@/models/series/SeriesSummary'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { PagedApi } from '@/net/PagedApi'
import { UserApi } from '@/people/UserApi'

/** The requests of a series' page. */
export class CenterApi extends PagedApi {
  protected readonly lists = {
    '/comments/all_story/': { read: record(StoryItem) },
    '/works/series_wall/': { read: record(UploadedImage), endsShort: true },
  }

  /** Null if it has been deleted. `username`: its photographer, named by the series editor alone. */
  async fetchSeriesDetail(spu_id: string, username?: string): Promise<SeriesPageRecord | null | undefined> {
    const response = await ApiClient.get('/works/series/', { spu_id, username })
    // This has to come before the look at the data: otherwise a lost connection would pass for a
    // deleted series.
    if (response.isUnanswered) return undefined
    // Not every server repeats the id in its answer.
    return response.data ? { ...response.data, spu_id } : null
  }

  /** The photographer of a series. */
  fetchUserInfo({ camerist_id = '' }: SeriesPageRecord) {
    return UserApi.fetchUserCenter(camerist_id)
  }

  async fetchOtherSeries({ camerist_id: username, spu_id }: SeriesPageRecord): Promise<SeriesSummary[] | undefined> {
    const response = await ApiClient.get('/usr/series_show/', { username })
    if (!response.ok) return undefined
    // Takes a list, a single record or nothing: `[a, b]` stays as it is, `a` becomes `[a]`, and
    // null becomes `[]`.
    const all = decodeList([response.data ?? []].flat(), (record) => SeriesSummary.fromJson(record))
    return all.filter((series) => series.isOnSale && series.spu_id !== spu_id)
  }

  /**
   * True for the answer "1" alone. Any other answer is false, and undefined means that there was
   * none.
   */
  async checkFirstOrder(spu_id: string): Promise<boolean | undefined> {
    const response = await ApiClient.get('/activity/a4_is_first_order/', { spu_id })
    return response.isUnanswered ? undefined : response.data === '1'
  }
}

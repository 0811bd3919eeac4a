import { attempt } from '@/core/attempt'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, SubmitEvent } from '@/core/bloc/events'
import { InitialState, ResultState } from '@/core/bloc/states'
import { decodeList, listOf, recordOf, required, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import { SearchHistoryStore } from './SearchHistoryStore'

/** What can be searched for, and what is known about it. */
export interface SearchWord {
  word: string
  note?: string
}

class NearbyPhotographer extends recordOf({ nickname: required(text), style: listOf(text) }) {}

async function fetchNearbyPhotographers(): Promise<SearchWord[]> {
  const limit = (await getCurrentLocation())?.citycode
  if (!limit) return []
  const { data } = await ApiClient.get('/search/around_camerist/', { limit })
  const found = Array.isArray(data) ? decodeList(data, (entry) => NearbyPhotographer.fromJson(entry)) : []
  return found.map(({ nickname = '', style }) => ({ word: nickname, note: style?.join(' ') }))
}

async function fetchHotSearches(): Promise<SearchWord[]> {
  const { data } = await ApiClient.get('/search/hotsearch/')
  return Array.isArray(data) ? data.filter((word) => typeof word === 'string').map((word) => ({ word })) : []
}

/** In milliseconds. So long the second section waits for the first, which asks the phone where it is. */
const patience = 500

/**
 * What the search page suggests. A `LoadEvent` asks for what others search; a `SubmitEvent` forgets the user's own words,
 * which are there from the start: the question where the phone is may stay unanswered.
 */
export class SearchInputBloc extends AppBloc {
  recent = SearchHistoryStore.searchRecords()
  /** A late one comes last: a finger may be on its way to what stands there. */
  suggestions: { title: string; words: SearchWord[] }[] = []

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof LoadEvent) {
      const nearby = this.join('周边热门摄影师', fetchNearbyPhotographers)
      const pause = new Promise((resolve) => setTimeout(resolve, patience))
      this.join('热门搜索', async () => {
        const words = await fetchHotSearches()
        await Promise.race([nearby, pause])
        return words
      })
    }
    if (event instanceof SubmitEvent) {
      SearchHistoryStore.clearSearches()
      this.recent = []
      yield new ResultState()
    }
  }

  /** A section that fails is left out. */
  private async join(title: string, fetch: () => Promise<SearchWord[]>) {
    const words = await attempt('SearchInputBloc', fetch)
    if (!words?.length) return
    this.suggestions = [...this.suggestions, { title, words }]
    this.emit(new ResultState())
  }
}

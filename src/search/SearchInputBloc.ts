import { attempt } from '@/core/attempt'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, SubmitEvent } from '@/core/bloc/events'
import { InitialState, ResultState } from '@/core/bloc/states'
import { decodeList, listOf, recordOf, required, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import { SearchHistoryStore } from './SearchHistoryStore'

export class NearbyPhotographer extends recordOf({ nickname: required(text), style: listOf(text) }) {}

async function fetchNearbyPhotographers(): Promise<NearbyPhotographer[]> {
  const limit = (await getCurrentLocation())?.citycode
  if (!limit) return []
  const { data } = await ApiClient.get('/search/around_camerist/', { limit })
  return Array.isArray(data) ? decodeList(data, (entry) => NearbyPhotographer.fromJson(entry)) : []
}

async function fetchHotSearches(): Promise<string[]> {
  const { data } = await ApiClient.get('/search/hotsearch/')
  return Array.isArray(data) ? data.filter((word) => typeof word === 'string') : []
}

/**
 * What the search page suggests. A `LoadEvent` asks for what others search; a `SubmitEvent` forgets the user's own words,
 * which are there from the start: the question where the phone is may stay unanswered.
 */
export class SearchInputBloc extends AppBloc {
  recent = SearchHistoryStore.searchRecords()
  photographers: NearbyPhotographer[] = []
  hotWords: string[] = []

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof LoadEvent) {
      this.join(fetchNearbyPhotographers, (found) => {
        this.photographers = found
      })
      this.join(fetchHotSearches, (found) => {
        this.hotWords = found
      })
    }
    if (event instanceof SubmitEvent) {
      SearchHistoryStore.clearSearches()
      this.recent = []
      yield new ResultState()
    }
  }

  /** Each section comes when it can, and one that fails is left out. */
  private async join<Section>(fetch: () => Promise<Section>, show: (section: Section) => void) {
    const section = await attempt('SearchInputBloc', fetch)
    if (section === undefined) return
    show(section)
    this.emit(new ResultState())
  }
}

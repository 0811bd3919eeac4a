import { type RefObject, useRef } from 'react'
import { openForUser } from '@/auth/requireLogin'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { openUserHome } from '@/people/openUserHome'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { type TabController, useTabIndex } from '@/ui/visual/TabController'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { NearbySeriesCard } from '@/works/NearbySeriesCard'
import { openSeries } from '@/works/openSeries'
import { HomeApi } from './HomeApi'

const entries = (path: string) => new PagedListBloc<FeedEntry>(new HomeApi(), path, entryListOptions)

/** The three lists of the home page: entries of all users, entries of followed users, and series nearby. */
export const openFeeds = () => [entries('/main/recommend/'), entries('/main/dynamic_range/'), new NearbyBloc()] as const

class NearbyBloc extends PagedListBloc<SeriesFeedItem> {
  constructor(readonly api = new HomeApi()) {
    super(api, '/main/around_recommend/', { idOf: (series) => series.spu_id })
  }
}

interface FeedListProps<Entry> {
  bloc: PagedListBloc<Entry>
  /** The scrolling element of the home page, which is pulled down as a whole. */
  scroller: RefObject<HTMLElement | null>
}

export const RecommendFeedList = (props: FeedListProps<FeedEntry>) => (
  <EntryList {...props} pullDownEnabled={false} emptyText="还没有相关推荐哟~" />
)

export const FollowFeedList = (props: FeedListProps<FeedEntry>) => (
  <EntryList {...props} needsLogin pullDownEnabled={false} emptyText="还没有好友动态哟~" />
)

interface NearbyFeedListProps extends FeedListProps<SeriesFeedItem> {
  bloc: NearbyBloc
  tabs: TabController
  /** The index of this list's tab. */
  tab: number
}

export function NearbyFeedList({ tabs, tab, ...list }: NearbyFeedListProps) {
  const index = useTabIndex(tabs)
  const wasChosen = useRef(false)
  wasChosen.current ||= index === tab
  return (
    <RefreshListPage
      {...list}
      // Request the location only once the tab is selected, not while a drag shows a part of it.
      waitsForQuery={!wasChosen.current}
      pullDownEnabled={false}
      emptyText="暂无周边摄影师动态~"
      retryText={() => (list.bloc.api.isPlaceRefused ? '请允许获取位置信息后重试' : undefined)}
      buildItem={(series: SeriesFeedItem) => (
        <NearbySeriesCard
          series={series}
          onAvatarTap={() => openUserHome(series.camerist_id, series.nickname)}
          onOpen={() => openForUser(() => openSeries(series.spu_id))}
        />
      )}
    />
  )
}

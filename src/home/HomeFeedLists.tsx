import type { RefObject } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { hasImages } from '@/models/decodeRecord'
import { DynamicPost } from '@/models/entries/DynamicPost'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { openUserHome } from '@/user/openUserHome'
import { FeedItemCard } from '@/works/FeedItemCard'
import { NearbySeriesCard } from '@/works/NearbySeriesCard'
import { openSeries } from '@/works/openSeries'
import { useFollowedList } from './FollowBloc'
import { HomeApi } from './HomeApi'
import { useLikedList } from './LikeBloc'

const feedOptions = {
  idOf: (entry: FeedEntry) => entry.id,
  /** No card shows short posts, nor entries without a picture. */
  keep: (entry: FeedEntry) => hasImages(entry) && !(entry instanceof DynamicPost),
}

/** Entries of everybody. */
export class RecommendFeedBloc extends PagedListBloc<FeedEntry> {
  constructor() {
    super(new HomeApi(), '/main/recommend/', feedOptions)
  }
}

/** Entries of the followed users. */
export class FollowFeedBloc extends PagedListBloc<FeedEntry> {
  constructor() {
    super(new HomeApi(), '/main/dynamic_range/', feedOptions)
  }
}

/** Series around the phone. */
export class NearbyFeedBloc extends PagedListBloc<SeriesFeedItem> {
  constructor() {
    super(new HomeApi(), '/main/around_recommend/', { idOf: (series) => series.spu_id })
  }
}

interface FeedListProps<Entry> {
  bloc: PagedListBloc<Entry>
  /** That of the home page, which is also the one to be pulled down. */
  scroller: RefObject<HTMLElement | null>
}

export const RecommendFeedList = (props: FeedListProps<FeedEntry>) => (
  <EntryList {...props} emptyText="还没有相关推荐哟~" />
)

export const FollowFeedList = (props: FeedListProps<FeedEntry>) => (
  <EntryList {...props} emptyText="还没有好友动态哟~" />
)

function EntryList({ bloc, scroller, emptyText }: FeedListProps<FeedEntry> & { emptyText: string }) {
  useFollowedList(bloc)
  useLikedList(bloc)
  return (
    <RefreshListPage
      bloc={bloc}
      scroller={scroller}
      pullDownEnabled={false}
      emptyText={emptyText}
      buildItem={(entry: FeedEntry) => (
        <FeedItemCard
          model={entry}
          onAvatarTap={openUserHome}
          onResult={(result) => result === 2 && bloc.drop(entry)}
        />
      )}
    />
  )
}

export function NearbyFeedList({ bloc, scroller }: FeedListProps<SeriesFeedItem>) {
  return (
    <RefreshListPage
      bloc={bloc}
      scroller={scroller}
      pullDownEnabled={false}
      emptyText="暂无周边摄影师动态~"
      buildItem={(series: SeriesFeedItem) => {
        const open = () => requireLogin(() => openSeries(series.spu_id))
        return (
          <NearbySeriesCard
            series={series}
            onAvatarTap={() => requireLogin(() => openUserHome(series.camerist_id, series.nickname))}
            onBook={open}
            onPictureTap={open}
          />
        )
      }}
    />
  )
}

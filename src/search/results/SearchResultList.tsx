/*
 * Shows the three kinds of search results, each as a paged list over its own path of SearchApi.
 * Each component owns a bloc that is created without the query; the query reaches it through
 * `loadKey`, so a new choice loads the same list again. Works and series start with filterRoom,
 * because their filters are drawn in the page's row and not in the list.
 */
import type { RefObject } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import type { UserProfile } from '@/models/UserProfile'
import { FollowListRow } from '@/people/FollowListRow'
import { openUserHome } from '@/people/openUserHome'
import { useFollowedList } from '@/people/useFollowedList'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { NearbySeriesCard } from '@/works/NearbySeriesCard'
import { openSeries } from '@/works/openSeries'
import { filterRoom } from './ResultFilters'
import { SearchApi } from './SearchApi'

/**
 * The tabs build the query while rendering, so an equal query may arrive as a new object. What
 * counts as a change is therefore its content.
 */
interface SearchResultListProps {
  /** The whole query. The list loads again when it changes. */
  query: object
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
}

export function WorksResultList({ query, scroller }: SearchResultListProps) {
  const bloc = useOwned(() => new PagedListBloc<FeedEntry>(new SearchApi(), '/search/search_works/', entryListOptions))
  return (
    <EntryList
      bloc={bloc}
      loadKey={query}
      scroller={scroller}
      header={filterRoom}
      emptyText="没找到相关作品，换个词试试吧~"
    />
  )
}

export function SeriesResultList({ query, scroller }: SearchResultListProps) {
  // A series is identified by its `spu_id`, which also opens it, while the avatar leads to its
  // `camerist_id`.
  const bloc = useOwned(
    () =>
      new PagedListBloc<SeriesFeedItem>(new SearchApi(), '/search/mainsearch/', { idOf: (series) => series.spu_id }),
  )
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={query}
      scroller={scroller}
      header={filterRoom}
      emptyText="没找到相关摄影服务，换个词试试吧~"
      buildItem={(series) => (
        <NearbySeriesCard
          series={series}
          onAvatarTap={() => openUserHome(series.camerist_id, series.nickname)}
          onOpen={() => openSeries(series.spu_id)}
          opensAnywhere
        />
      )}
    />
  )
}

/** Users whose name contains the word. This tab has no filters. */
export function UsersResultTab({ word, scroller }: Pick<SearchResultListProps, 'scroller'> & { word: string }) {
  // Users are identified by `username`, and the word is their whole query.
  const bloc = useOwned(
    () =>
      new PagedListBloc<UserProfile>(new SearchApi(), '/search/search_camerist/', { idOf: (user) => user.username }),
  )
  useFollowedList(bloc)
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={{ keywords: word }}
      scroller={scroller}
      emptyText="没找到相关用户，换个词试试吧~"
      buildItem={(user) => <FollowListRow user={user} />}
    />
  )
}

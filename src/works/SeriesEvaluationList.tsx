/*
 * Renders the paged list of customer stories about one series. The component owns the bloc that
 * fetches the pages and passes it to `EntryList` together with the key to load by, so it holds no
 * list state itself. Its props type also serves as the base for the photo wall's props.
 */
import type { RefObject } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { hasImages } from '@/models/decodeRecord'
import type { StoryItem } from '@/models/entries/StoryItem'
import { CenterApi } from './CenterApi'
import { EntryList, entryListOptions } from './EntryList'
import styles from './SeriesEvaluationList.module.css'

export interface SeriesListProps {
  spu_id: string | undefined
  /** The photographer. */
  username: string | undefined
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
}

/** The stories of customers about a series. */
export function SeriesEvaluationList({ spu_id, username, scroller }: SeriesListProps) {
  // The shared options are spread first so that `keep` here wins over one they may contain.
  const bloc = useOwned(
    () =>
      new PagedListBloc<StoryItem>(new CenterApi(), '/comments/all_story/', { ...entryListOptions, keep: hasImages }),
  )
  return (
    <EntryList
      bloc={bloc}
      loadKey={{ spu_id, username }}
      scroller={scroller}
      className={styles.list}
      emptyText="暂无评价~"
    />
  )
}

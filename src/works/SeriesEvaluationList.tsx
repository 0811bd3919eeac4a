import type { RefObject } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { hasImages } from '@/models/decodeRecord'
import type { StoryItem } from '@/models/entries/StoryItem'
import { CenterApi } from './CenterApi'
import { EntryList } from './EntryList'
import styles from './SeriesEvaluationList.module.css'

/** What customers tell about a series, by its `spu_id` and the photographer's `username`. */
class EvaluationListBloc extends PagedListBloc<StoryItem> {
  constructor() {
    super(new CenterApi(), '/comments/all_story/', { idOf: (story) => story.id, keep: hasImages })
  }
}

export interface SeriesListProps {
  spu_id: string | undefined
  /** The photographer. */
  username: string | undefined
  /** That of the page. */
  scroller: RefObject<HTMLElement | null>
}

export function SeriesEvaluationList({ spu_id, username, scroller }: SeriesListProps) {
  const bloc = useOwned(() => new EvaluationListBloc())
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

import type { RefObject } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { WorksChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { AppGlobals } from '@/models/AppGlobals'
import type { CircleItem } from '@/models/entries/CircleItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { chooseUpload } from '@/publish/chooseUpload'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { CircleApi } from './CircleApi'
import styles from './CircleWorksList.module.css'

interface CircleWorksListProps {
  circle: CircleItem
  /** 1: the newest first, 0: the hottest. */
  status: 0 | 1
  /** The scrolling element of the circle's page. */
  scroller: RefObject<HTMLElement | null>
}

/** The entries of a circle. Photographers who are members can add their own. */
export function CircleWorksList({ circle, status, scroller }: CircleWorksListProps) {
  const { circle_name: tag = '', in_circles } = circle
  const bloc = useOwned(() => new PagedListBloc<FeedEntry>(new CircleApi(), '/works/circles/', entryListOptions))
  useEvent(WorksChangedEvent, () => bloc.load({ tag, status }))

  const canContribute = in_circles === '1' && AppGlobals.currentUser?.is_show_camerist === '1'
  return (
    <EntryList
      bloc={bloc}
      loadKey={{ tag, status }}
      scroller={scroller}
      header={
        canContribute && (
          <DebouncedTapArea className={styles.contribute} onTap={() => chooseUpload(tag)}>
            <img src={AppImages.add} alt="" />
            作品投稿
          </DebouncedTapArea>
        )
      }
      emptyText={status === 1 ? '该星球还没有最新作品哟~' : '该星球还没有最热作品哟~'}
    />
  )
}

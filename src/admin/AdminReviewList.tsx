import type { PagedListOptions } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import type { EventClass } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { AdminApi } from './AdminApi'
import styles from './AdminReviewList.module.css'

/** Props of the pages that the staff's tools open. */
export interface AdminPageProps {
  title: string
}

interface ReviewRow {
  title: string | undefined
  subtitle: string
  /** At the end, in front of the arrow. */
  value?: string
  onTap: () => void
}

interface AdminReviewListProps<Entry> extends AdminPageProps, PagedListOptions<Entry> {
  path: string
  emptyText: string
  /** Fired after a decision: the list loads anew. */
  event: EventClass<object>
  rowOf: (entry: Entry) => ReviewRow
}

/** A list of cases that wait for the staff. The server sends it whole, not page by page. */
export function AdminReviewList<Entry>(props: AdminReviewListProps<Entry>) {
  const { title, path, emptyText, event, rowOf, ...options } = props
  const bloc = useOwned(() => AdminApi.list<Entry>(path, options))
  useEvent(event, () => bloc.load())
  return (
    <RefreshListPage<Entry>
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title={title} />}
      pullUpEnabled={false}
      emptyText={emptyText}
      buildItem={(entry) => {
        const { value, ...row } = rowOf(entry)
        const trailing = (
          <span className={styles.way}>
            {value}
            <img src={AppImages.rightArrow} alt="" />
          </span>
        )
        return <InfoListTile className={styles.row} {...row} trailing={trailing} />
      }}
    />
  )
}

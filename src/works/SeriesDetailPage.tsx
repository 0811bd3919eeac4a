import { useState } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { useWayBack } from '@/auth/requireLogin'
import { ResultState, TripleState } from '@/core/bloc/states'
import { useBlocListener, useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { useOrderNews } from '@/core/orderNews'
import { rememberPlace } from '@/core/rememberPlace'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { FloatingBack } from '@/ui/bars/FloatingBack'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useWhenSeen } from '@/ui/visual/useIsPageSeen'
import { settleSource } from './directSaleRecord'
import { openSeries, type Recommendation } from './openSeries'
import styles from './SeriesDetailPage.module.css'
import { SeriesDetailView } from './SeriesDetailView'
import { SeriesPageBloc } from './SeriesPageBloc'
import type { GoodDetailType } from './seriesActions'

interface SeriesDetailPageProps extends Recommendation {
  goodDetailType: GoodDetailType
  spu_id?: string
  /** The series that a preview shows, with its pictures in the five lists. */
  draft?: SeriesPageRecord
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/seriesDetailPage': SeriesDetailPageProps
  }
}

/** The page of a series, where it can be booked. Closes with the result "error" if it has been deleted. */
export function SeriesDetailPage(props: SeriesDetailPageProps) {
  const { goodDetailType, spu_id = '', share_user = '', prefersDiscount, draft } = props
  const bloc = useOwned(() => new SeriesPageBloc())
  const [activityType, setActivityType] = useState(props.activityType ?? BookingSource.usual)
  const recommendation = { activityType, share_user, prefersDiscount }
  const isHere = rememberPlace(usePageKey())
  useWayBack(() => !draft && openSeries(spu_id, recommendation))
  useBlocListener(bloc, (state) => {
    if (state instanceof ResultState && isHere()) navigator.pop('error')
    if (!bloc.data) return
    const { detail, isFirstOrder = false } = bloc.data
    setActivityType(settleSource({ ...recommendation, camerist_id: detail.camerist_id, isFirstOrder }))
  })

  const reload = async () => {
    await bloc.load(spu_id)
    return !(bloc.state instanceof TripleState)
  }
  // Reload after each change of an order: a booking takes a free time, and the first-order discount may end or come back.
  useOrderNews(useWhenSeen(() => draft || reload()))
  return (
    <div className={styles.page}>
      <RecordPage
        bloc={bloc}
        loadKey={spu_id}
        loadData={draft && (async () => bloc.showDraft(draft))}
        emptyText="摄影服务已删除"
        buildContent={(data) => (
          <SeriesDetailView data={data} visit={{ goodDetailType, ...recommendation }} onReload={reload} />
        )}
      />
      <FloatingBack />
    </div>
  )
}

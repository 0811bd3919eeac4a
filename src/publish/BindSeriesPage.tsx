/*
 * Shows the current user's series as a paged list and hands the tapped one back to the page that
 * opened this one. The list's bloc fetches and filters the series, `RefreshListPage` draws them,
 * and a tap pops the route with the whole series object as its result. Leaving without a tap
 * passes no series from here.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { AppGlobals } from '@/models/AppGlobals'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { UserHomeApi } from '@/people/UserHomeApi'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './BindSeriesPage.module.css'

/**
 * Ties the route to its result type: `navigator.pop<'/bindSeriesPage'>` below is checked against
 * it, so a change here must suit the pages that await the result.
 */
declare module '@/core/navigator' {
  interface RouteResults {
    '/bindSeriesPage': SeriesSummary
  }
}

/** Lets the photographer choose the series on sale that a work belongs to. Closes with that series. */
export function BindSeriesPage() {
  const bloc = useOwned(
    () =>
      new PagedListBloc<SeriesSummary>(new UserHomeApi(), '/usr/series_show/', {
        idOf: ({ spu_id }) => spu_id,
        // Series that are not on sale are left out, so a photographer who has only such series
        // sees the empty text, which advises publishing one.
        keep: ({ isOnSale }) => isOnSale,
      }),
  )
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={AppGlobals.currentUser?.username}
      buildTopBar={() => (
        <CommonAppBar
          title={
            <Text size={18} color={colors.secondary}>
              绑定摄影服务
            </Text>
          }
        />
      )}
      emptyText={
        <span className={styles.advice}>
          {'请点击预约>发布摄影服务\n最少发布一个供消费者预约的摄影服务后\n再来发布相关作品吧~~'}
        </span>
      }
      buildItem={(series) => (
        <DebouncedTapArea className={styles.series} onTap={() => navigator.pop<'/bindSeriesPage'>(series)}>
          <NetworkImageView
            address={series.imgs?.[0]?.img_url}
            imageType={QVImageType.nomal}
            width={83}
            borderRadius={5}
          />
          <span>{series.title}</span>
        </DebouncedTapArea>
      )}
    />
  )
}

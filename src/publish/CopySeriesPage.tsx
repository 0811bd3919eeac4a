/*
 * Lists the current user's series and offers two ways on from each: a tap on its picture or title
 * opens the series, and the button leads to the copy page with the series' id and the user's name.
 * This page copies nothing itself and sends only the id, not the series.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { feedImageSize } from '@/models/ImageItem'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { UserHomeApi } from '@/people/UserHomeApi'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { openSeries } from '@/works/openSeries'
import styles from './CopySeriesPage.module.css'

/** The photographer's own series, each with a button that copies it into a new one. */
export function CopySeriesPage() {
  // Falls back to an empty name when there is no current user, as the copy page requires a string.
  const { username = '' } = AppGlobals.currentUser ?? {}
  // No `keep` is given, unlike in `BindSeriesPage`, so series that are not on sale can be copied
  // too.
  const bloc = useOwned(
    () => new PagedListBloc<SeriesSummary>(new UserHomeApi(), '/usr/series_show/', { idOf: (series) => series.spu_id }),
  )
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={username}
      buildTopBar={() => <CommonAppBar title="复制摄影服务" />}
      emptyText=""
      buildItem={(series) => (
        <CopySeriesItem
          series={series}
          onCopy={() => navigator.push(RouteTable.copyNewSeriesPage, { spu_id: series.spu_id, username })}
        />
      )}
    />
  )
}

/**
 * The button sits beside the tap area, not inside it, so that tapping 复制 does not open the series
 * as well.
 */
function CopySeriesItem({ series, onCopy }: { series: SeriesSummary; onCopy: () => void }) {
  // Undefined if `imgs` is missing or empty; the item then shows its title alone, and
  // `feedImageSize` is not called without a picture.
  const picture = series.imgs?.[0]
  return (
    <article className={styles.item}>
      <DebouncedTapArea className={styles.series} onTap={() => openSeries(series.spu_id)}>
        {picture && (
          <NetworkImageView
            address={picture.img_url}
            imageType={QVImageType.nomal}
            borderRadius={10}
            {...feedImageSize(picture, 343)}
          />
        )}
        <span>{series.title}</span>
      </DebouncedTapArea>
      <StyledButton width={62} height={26} size={10} onTap={onCopy}>
        复制
      </StyledButton>
    </article>
  )
}

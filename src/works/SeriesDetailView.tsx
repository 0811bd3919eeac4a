/*
 * Assembles the page of a loaded series: a header that scrolls away, a row of tabs, their contents
 * and the bar of actions. Whether it is a preview is derived once from `visit` and then switches
 * off booking bar, banner, refresh, further tabs and links to other series. `seriesActions`
 * supplies the handlers for header and bar, so both act on the same data and visit. One scrolling
 * element serves the tabs and their contents.
 */
import { useRef } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { PagedRefreshView } from '@/ui/visual/RefreshListPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { openSeries } from './openSeries'
import { SeriesDetailActionBar } from './SeriesDetailActionBar'
import { SeriesDetailHeader } from './SeriesDetailHeader'
import { SeriesDetailTab } from './SeriesDetailTab'
import styles from './SeriesDetailView.module.css'
import { SeriesEvaluationList } from './SeriesEvaluationList'
import type { SeriesPageData } from './SeriesPageBloc'
import { SeriesPhotoWall } from './SeriesPhotoWall'
import { seriesActions, type Visit } from './seriesActions'

interface SeriesDetailViewProps {
  data: SeriesPageData
  visit: Visit
  /** Resolves to whether it succeeded. */
  onReload: () => Promise<boolean>
}

/** A series with its three tabs; a preview has only the first. */
export function SeriesDetailView({ data, visit, onReload }: SeriesDetailViewProps) {
  const { detail, user, images } = data
  // Shared by the tab row and `CollapsingTabs`, which keeps the marked title and the visible
  // content in step.
  const tabs = useTabs()
  const scroller = useRef<HTMLDivElement>(null)
  const header = useRef<HTMLDivElement>(null)
  const actions = seriesActions(data, visit)
  // 'Edit' counts as a preview too: any type except 'Order' does.
  const isPreview = visit.goodDetailType !== 'Order'
  // Editing is offered for the type 'Edit', and on the ordinary page to the owner of the series.
  // Any other type of preview keeps the booking label, even for the owner.
  const canEdit = visit.goodDetailType === 'Edit' || (!isPreview && actions.isOwn)

  /** Selects a tab, and scrolls to it: the header fills the screen, so the tab's content would not be seen. */
  const showTab = (index: number) => {
    // Scrolls down only. With a header of 800 px and a top inset of 40 the target is 760: from 200
    // the page moves to 760, while at 900 it stays, as the tab row is already reached. The header
    // is measured at each tap because its height can change with its content.
    tabs.select(index)
    const height = (header.current?.offsetHeight ?? 0) - ScreenMetrics.topInset
    if ((scroller.current?.scrollTop ?? 0) < height) scroller.current?.scrollTo({ top: height, behavior: 'smooth' })
  }

  // A preview passes `BookingSource.none`, whose banner text is empty. `onEdit` has to be
  // undefined, not a function that does nothing, because its presence alone replaces the booking
  // button.
  const top = (
    <div ref={header}>
      <SeriesDetailHeader
        series={detail}
        covers={images.cover}
        activityType={isPreview ? BookingSource.none : visit.activityType}
        onCoverTap={(index) => openPicturePreview(images.cover, index)}
        onBook={actions.bookByHeader}
        onEdit={canEdit ? actions.edit : undefined}
      />
    </div>
  )
  // `noMore` is fixed, as this tab has no further pages to load. `openSeries` receives just the id
  // from the strip, so the recommendation of this visit is not carried over to another series.
  const details = (
    <PagedRefreshView scroller={scroller} onRefresh={isPreview ? undefined : onReload} next="noMore">
      <SeriesDetailTab
        data={data}
        scroller={scroller}
        onImageTap={openPicturePreview}
        onOtherSeriesTap={isPreview ? undefined : openSeries}
      />
    </PagedRefreshView>
  )
  // The same three props for the reviews and the photo wall, which share the page's scrolling
  // element instead of having their own.
  const list = { spu_id: detail.spu_id, username: user.username, scroller }
  // Tabs and titles must match in number and order: a preview has one title and one child, the
  // ordinary page three of each. In the bar, the wish list and the booking button both call
  // `actions.book`.
  return (
    <PageScaffold
      bottom={
        !isPreview && (
          <SeriesDetailActionBar
            onHome={actions.openPhotographer}
            onChat={actions.chat}
            onShare={actions.share}
            onWish={actions.book}
            onBook={actions.book}
          />
        )
      }
    >
      <CollapsingTabs
        tabs={tabs}
        scroller={scroller}
        header={top}
        row={
          <div className={styles.row}>
            <RoundUnderlineTabIndicator
              tabs={tabs}
              titles={isPreview ? ['详情'] : ['详情', '评价', '照片墙']}
              onTap={showTab}
              className={isPreview ? styles.onlyTab : styles.tabs}
            />
          </div>
        }
      >
        {details}
        {!isPreview && <SeriesEvaluationList {...list} />}
        {!isPreview && <SeriesPhotoWall {...list} onImageTap={openPicturePreview} />}
      </CollapsingTabs>
    </PageScaffold>
  )
}

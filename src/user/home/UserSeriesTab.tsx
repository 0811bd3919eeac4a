/*
 * Lists the series of a photographer, and on the own page adds the ways to publish, edit, sell and
 * withdraw them. A PagedListBloc loads the list under the username; on the own page its entries
 * are arranged into rows that also hold a heading and the unfinished series. Changes made here or
 * reported by events are first applied to the loaded list where possible, and then the list is
 * loaded again, so the server has the last word.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { TripleState } from '@/core/bloc/states'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { useOrderNews } from '@/core/orderNews'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { AppGlobals } from '@/models/AppGlobals'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { UserHomeApi } from '@/people/UserHomeApi'
import { openSeriesEditor } from '@/publish/openSeriesEditor'
import { SeriesProgressMark, SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { SeriesShareContent } from '@/share/SeriesShareContent'
import { SharePanel } from '@/share/SharePanel'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { sendStep } from '@/ui/dialogs/sendStep'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { editSeries, refuseWhileSending } from '@/works/editSeries'
import { openSeries } from '@/works/openSeries'
import { PublishRow } from './PublishRow'
import { SeriesDraftCard } from './SeriesDraftCard'
import { SeriesManageCard } from './SeriesManageCard'
import { offSale, ownSeriesRows, type SeriesRow } from './seriesRows'
import styles from './UserSeriesTab.module.css'
import { isOwnName, type UserTabProps, whoOf } from './UserTab'

/**
 * Nothing is offered while refuseWhileSending returns true. Otherwise the order of the options
 * matters: index 0 starts a new series, the other one opens the page for copying.
 */
function choosePublishing() {
  if (refuseWhileSending()) return
  ActionSheet.showOptions([{ title: '发布全新摄影服务' }, { title: '复制摄影服务' }], (index) => {
    if (index === 0) openSeriesEditor.begin()
    else navigator.push(RouteTable.copySeriesPage)
  })
}

/** Shares a link for direct sale (免佣直销): the photographer pays no commission on its bookings. */
function sellDirectly({ title, spu_id, category, imgs = [] }: SeriesSummary) {
  // At most one picture goes along as the cover; without pictures the list is empty.
  const covers = imgs.slice(0, 1).map(({ img_url, name }) => UploadedImage.of({ img_url, name }))
  const content = SeriesShareContent.from({ title, spu_id }, AppGlobals.currentUser ?? {}, covers)
  SharePanel.share(Object.assign(content, { description: category ?? '', shareKind: 'directSale' }))
}

/** The series of a photographer. On their own page, photographers can publish and manage them here. */
export function UserSeriesTab({ username, ...list }: UserTabProps) {
  const isOwn = isOwnName(username)
  // Visitors get only the series on sale. The owner's list is not filtered, because series that
  // are off sale must stay within reach to be put back; ownSeriesRows arranges them instead.
  const bloc = useOwned(
    () =>
      new PagedListBloc<SeriesSummary>(new UserHomeApi(), '/usr/series_show/', {
        idOf: ({ spu_id }) => spu_id,
        keep: isOwn ? undefined : ({ isOnSale }) => isOnSale,
        arrange: isOwn ? ownSeriesRows : undefined,
      }),
  )
  const loadAnew = () => bloc.load(username)
  useEvent(SeriesChangedEvent, ({ deleted }) => {
    // Takes a deleted series out at once, so that its card does not stay until the new list
    // arrives.
    if (deleted) bloc.change((series) => series.filter(({ spu_id }) => spu_id !== deleted))
    loadAnew()
  })
  // The cards show numbers of bookings, and ratings.
  useOrderNews(() => isOwn && loadAnew())

  const putOnSale = async ({ spu_id }: SeriesSummary, isWanted: boolean) => {
    // The flag runs against its name: '0' puts the series on sale and '1' takes it off. So
    // putOnSale(series, true) sends '0'.
    const is_online = isWanted ? '0' : '1'
    const { ok } = await sendStep({
      send: () => ApiClient.post('/usr/series_show/', { spu_id, is_online }),
      done: `该摄影服务已${isWanted ? '上架' : '下架'}`,
      failed: '操作失败',
    })
    // Updates the loaded card right after success, found by its spu_id, without waiting for the
    // request below.
    if (ok) bloc.amend(spu_id, { is_online })
    // Also after a refusal: another phone may have deleted the series.
    loadAnew()
  }

  // Ties the three actions to the series of one row, so the card can call them without knowing its
  // id.
  const manageOf = (series: SeriesSummary) => ({
    edit: () => editSeries(series.spu_id),
    directSale: () => sellDirectly(series),
    putOnSale: (isWanted: boolean) => putOnSale(series, isWanted),
  })

  // Tells the three kinds of rows apart: the heading by its value, the unfinished series by its
  // class, and what remains is a series. Visitors' lists are not arranged, so they hold series
  // alone.
  const buildRow = (row: SeriesRow) => {
    if (row === offSale) return <h2 className={styles.heading}>{row}</h2>
    if (row instanceof SeriesProgressMark) return <SeriesDraftCard mark={row} onTap={openSeriesEditor.goOn} />
    return (
      <SeriesManageCard series={row} onTap={() => openSeries(row.spu_id)} manage={isOwn ? manageOf(row) : undefined} />
    )
  }
  // The unfinished series is the last row of the list. It is on this phone, so it is offered even if the list fails to load.
  const draft = useBlocState(bloc) instanceof TripleState && SeriesPublishForm.readProgressMark()
  // The header shows the unfinished series only while there are no rows. Once the list is there,
  // the series is one of its rows and would otherwise appear twice.
  return (
    <RefreshListPage<SeriesRow>
      bloc={bloc as PagedListBloc<unknown> as PagedListBloc<SeriesRow>}
      loadKey={username}
      {...list}
      header={(rows) =>
        isOwn && (
          <>
            <PublishRow title="发布我的摄影服务" onTap={choosePublishing} />
            {!rows && draft && buildRow(draft)}
          </>
        )
      }
      emptyText={`${whoOf(username)}还没有发布摄影服务哦~`}
      buildItem={buildRow}
    />
  )
}

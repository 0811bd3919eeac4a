import { useState } from 'react'
import { ResultState } from '@/core/bloc/states'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { restoreDraft } from '@/media/restoreDraft'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { usePageDraft } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { sendStep } from '@/ui/dialogs/sendStep'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { RecordPage } from '@/ui/visual/RecordPage'
import { SeriesPageBloc } from '@/works/SeriesPageBloc'
import { EditSeriesMenu } from './EditSeriesMenu'
import styles from './EditSeriesPage.module.css'
import { editDraft, SeriesEditDraft } from './SeriesEditDraft'
import type { SeriesPublishForm } from './SeriesPublishForm'

interface EditSeriesPageProps {
  series_type: SeriesType
  /** The series that is edited or copied. */
  spu_id?: string
  /** The id of the copy. */
  new_copy_spu_id?: string
  /** The photographer. */
  username?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/editSeriesPage': EditSeriesPageProps
  }
}

/** Edits an existing series, or a copy: a menu of steps, which open in any order. */
export function EditSeriesPage({ series_type, spu_id = '', new_copy_spu_id, username }: EditSeriesPageProps) {
  const type = series_type === SeriesType.Copy ? SeriesType.Copy : SeriesType.Edit
  const isCopy = type === SeriesType.Copy
  const thing = editDraft(type, spu_id)
  const bloc = useOwned(() => new SeriesPageBloc(username))
  usePageDraft(thing)
  const [written, setWritten] = useState<SeriesPublishForm>()
  const [isChanged, setChanged] = useState(false)

  /** If the series was deleted, makes the lists that show it load anew. */
  const tellIfGone = () => {
    if (bloc.state instanceof ResultState) eventBus.fire(new SeriesChangedEvent())
  }
  const load = async () => {
    const isHere = rememberPlace()
    await Promise.all([
      bloc.load(spu_id),
      // Makes the server discard photos of an edit that was never saved: else they would be part of this one.
      isCopy || ApiClient.get('/works/edit_series_img/', { spu_id }),
    ])
    if (!bloc.data) return tellIfGone()
    const { detail, images } = bloc.data
    const draft = await restoreDraft<SeriesEditDraft>(thing, SeriesEditDraft)
    // The user has left, or has opened a step: keep the form that it works with.
    if (bloc.isClosed || (written && !isHere())) return
    // The copy has no bookings and ratings yet.
    const noFigures = { grade: undefined, rate: undefined, monthly: undefined }
    const make_tm = formatChineseDate(DateUtil.now())
    const ofCopy = { ...noFigures, spu_id: new_copy_spu_id, old_spu_id: spu_id, make_tm }
    const form = { ...detail, ...(isCopy ? ofCopy : { spu_id }), publish_type: 'edit' }
    setWritten(draft.open(thing, form, images))
  }

  const remove = () =>
    sendStep({
      send: () => ApiClient.delete('/works/up_series/', { spu_id }),
      event: new SeriesChangedEvent(spu_id),
      goOn: () => navigator.popToMain(),
    })
  const askToRemove = () =>
    AlertDialogs.showAlert({ content: '是否删除该摄影服务?', confirmText: '删除', onConfirm: remove })

  const isGone = useBlocState(bloc) instanceof ResultState
  const leave = useAskedBack(isChanged && !isGone)
  // After a refusal, load anew. If another phone has changed the series, the changes made here are merged into it. If it has deleted the
  // series, the page says so. A copy can be saved without its original.
  const look = () => !isCopy && load()

  return (
    <RecordPage
      bloc={bloc}
      loadKey={spu_id}
      loadData={load}
      emptyText="该摄影服务已删除"
      buildTopBar={() => (
        <CommonAppBar
          title={isCopy ? '摄影服务复制' : '摄影服务编辑'}
          onBack={leave}
          actions={
            !isCopy &&
            !isGone && (
              <button type="button" data-small className={styles.remove} onClick={askToRemove}>
                删除
              </button>
            )
          }
        />
      )}
      buildContent={() =>
        written ? (
          <EditSeriesMenu written={written} type={type} onRefused={look} onChange={setChanged} />
        ) : (
          <SmallSpinner />
        )
      }
    />
  )
}

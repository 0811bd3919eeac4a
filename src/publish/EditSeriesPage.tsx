import { useState } from 'react'
import { LoadEvent } from '@/core/bloc/events'
import { DataState } from '@/core/bloc/states'
import { useOwned } from '@/core/bloc/useBloc'
import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { usePageDraft } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { BlocPage } from '@/ui/visual/BlocPage'
import { SeriesPageBloc, type SeriesPageData } from '@/works/SeriesPageBloc'
import styles from './EditSeriesPage.module.css'
import { openStep } from './openSeriesEditor'
import { SeriesEditDraft } from './SeriesEditDraft'
import { SeriesPublishForm } from './SeriesPublishForm'
import { saveSeries } from './saveSeries'
import { firstIncompleteStep, type SeriesStep, seriesSteps } from './seriesSteps'
import { tellIncomplete } from './tellIncomplete'

interface EditSeriesPageProps {
  series_type: SeriesType
  /** The series that is edited or copied. */
  spu_id?: string
  /** The id of the copy. */
  new_copy_spu_id?: string
  username?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/editSeriesPage': EditSeriesPageProps
  }
}

type Mode = SeriesType.Edit | SeriesType.Copy

/** The steps of an old series, or of a copy, each to be opened by itself. */
export function EditSeriesPage({ series_type, spu_id = '', new_copy_spu_id }: EditSeriesPageProps) {
  const type: Mode = series_type === SeriesType.Copy ? SeriesType.Copy : SeriesType.Edit
  const isCopy = type === SeriesType.Copy
  const thing = `${isCopy ? 'copy of' : 'series'} ${spu_id}`
  const bloc = useOwned(() => new SeriesPageBloc())
  usePageDraft(thing)
  const [written, setWritten] = useState<SeriesPublishForm>()

  const load = async () => {
    await Promise.all([
      bloc.add(new LoadEvent({ key: { spu_id } })),
      // What a broken-off edit has sent must not come into this one.
      isCopy || ApiClient.get('/works/edit_series_img/', { spu_id }),
    ])
    if (!(bloc.state instanceof DataState)) return
    const loaded: SeriesPageData = bloc.state.data
    const { form, images } = (await SeriesEditDraft.restore(thing)).applyTo(loaded)
    // Nobody has booked or judged the copy yet.
    const noFigures = { grade: undefined, rate: undefined, monthly: undefined }
    const make_tm = formatChineseDate(DateUtil.now())
    const ofCopy = { ...noFigures, spu_id: new_copy_spu_id, old_spu_id: spu_id, make_tm }
    const begun = { ...form, ...(isCopy ? ofCopy : { spu_id }), publish_type: 'edit' }
    setWritten(SeriesPublishForm.edit(begun, images, (changed) => SeriesEditDraft.keep(thing, changed, loaded)))
  }

  const remove = async () => {
    const isHere = rememberPlace()
    LoadingDialog.show({ staysOnBack: true })
    const { ok } = await ApiClient.delete('/works/up_series/', { spu_id })
    LoadingDialog.hide()
    if (!ok) return showToast('操作失败')
    eventBus.fire(new SeriesChangedEvent())
    if (isHere()) navigator.popToMain()
  }
  const askToRemove = () =>
    AlertDialogs.showAlert({ content: '是否删除该摄影服务?', confirmText: '删除', onConfirm: remove })

  return (
    <BlocPage
      bloc={bloc}
      loadKey={spu_id}
      loadData={load}
      emptyText="该摄影服务已删除"
      buildTopBar={() => (
        <CommonAppBar
          title={isCopy ? '摄影服务复制' : '摄影服务编辑'}
          actions={
            !isCopy && (
              <button type="button" data-small className={styles.remove} onClick={askToRemove}>
                删除
              </button>
            )
          }
        />
      )}
      buildContent={(state) =>
        written && (
          <EditMenu written={written} type={type} loaded={((state as DataState).data as SeriesPageData).images} />
        )
      }
    />
  )
}

interface EditMenuProps {
  written: SeriesPublishForm
  type: Mode
  loaded: SeriesPageData['images']
}

function EditMenu({ written, type, loaded }: EditMenuProps) {
  const open = (step: SeriesStep) => {
    written.takeUp()
    openStep(step, type)
  }
  const publish = () => {
    const missing = firstIncompleteStep(written.form.value, written.images.value)
    if (missing) tellIncomplete(missing, open)
    else saveSeries(written, loaded, type)
  }
  return (
    <div className={styles.menu}>
      <ul>
        {seriesSteps.map((step) => (
          <li key={step.title}>
            {step.title}
            <StyledButton width={48} height={24} size={10} onTap={() => open(step)}>
              编辑
            </StyledButton>
          </li>
        ))}
      </ul>
      <div className={styles.actions}>
        <StyledButton
          width={90}
          height={32}
          color={colors.faint}
          onTap={() => navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Edit', draft: written.preview })}
        >
          预览
        </StyledButton>
        <StyledButton width={90} height={32} onTap={publish}>
          立刻发布
        </StyledButton>
      </div>
    </div>
  )
}

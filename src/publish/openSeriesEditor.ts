import { attempt } from '@/core/attempt'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { refuseWhileSending } from '@/works/editSeries'
import { SeriesPublishForm } from './SeriesPublishForm'
import { pageIndexOf, type SeriesStep, seriesSteps, stepOf } from './seriesSteps'

export function openStep(step: SeriesStep, series_type: SeriesType) {
  return navigator.push(step.route, { series_type, ...pageIndexOf(step) })
}

const firstStep = seriesSteps[0] as SeriesStep

/** Opens the new series at a step. When the user comes back, the list of series loads anew, to show the progress of the draft. */
async function enter(step = firstStep) {
  await openStep(step, SeriesType.Publish)
  eventBus.fire(new SeriesChangedEvent())
}

/** Begins an empty new series. Drops the unfinished one, with its photos in the upload queue. */
function beginAnew() {
  SeriesPublishForm.resetForm()
  const { username } = AppGlobals.currentUser ?? {}
  if (username) attempt('beginAnew', () => UploadQueue.clear(username))
  enter()
}

/** Opens the editor for a new series. */
export const openSeriesEditor = {
  /** Asks first if there is an unfinished one. */
  begin() {
    if (!SeriesPublishForm.readProgressMark()) return beginAnew()
    AlertDialogs.showAlert({
      title: '',
      content: '创建全新摄影服务将删除未发布的摄影服务',
      cancelText: '编辑未发布摄影服务',
      confirmText: '创建全新摄影服务',
      onCancel: enter,
      onConfirm: beginAnew,
    })
  },

  /** Reopens the unfinished series at the step where the user has left it. */
  goOn() {
    const mark = SeriesPublishForm.readProgressMark()
    if (refuseWhileSending()) return
    enter(mark && stepOf(mark.route as RouteName, mark.page))
  },
}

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

/** However its writer leaves the new series, his list shows how far it has come. */
async function enter(step = firstStep) {
  await openStep(step, SeriesType.Publish)
  eventBus.fire(new SeriesChangedEvent())
}

/** The new series begins empty. Photos of a half-written one go, also those that wait. */
function beginAnew() {
  SeriesPublishForm.resetForm()
  const { username } = AppGlobals.currentUser ?? {}
  if (username) attempt('beginAnew', () => UploadQueue.clear(username))
  enter()
}

/** The ways to a new series. */
export const openSeriesEditor = {
  /** Asks first when one is half-written. */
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

  /** Where it was left. */
  goOn() {
    const mark = SeriesPublishForm.readProgressMark()
    if (refuseWhileSending()) return
    enter(mark && stepOf(mark.route as RouteName, mark.page))
  },
}

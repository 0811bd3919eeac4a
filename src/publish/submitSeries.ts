import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { openStep } from './openSeriesEditor'
import { SeriesPublishForm } from './SeriesPublishForm'
import { SeriesType } from './SeriesType'
import { firstIncompleteStep } from './seriesSteps'

/** Whether nothing is missing. Else it names the first step that lacks something, and leads there. */
export function checkSeries(series_type: SeriesType): boolean {
  const { form, images } = SeriesPublishForm.of(series_type)
  const step = firstIncompleteStep(form.value, images.value)
  if (!step) return true
  AlertDialogs.showAlert({
    content: `您的摄影服务「${step.title}」不完整,请修改后再发布`,
    leftText: '取消',
    rightText: '确定',
    onRight: () => openStep(step, series_type),
  })
  return false
}

/** 立刻发布 of a new series, whose photos have all arrived. */
export async function submitSeries() {
  if (!checkSeries(SeriesType.Publish)) return
  const isHere = rememberPlace()
  LoadingDialog.show({ text: '发布摄影服务中,请稍后', staysOnBack: true })
  const { ok } = await ApiClient.post('/works/up_series/', SeriesPublishForm.of(SeriesType.Publish).form.value)
  LoadingDialog.hide()
  if (!ok) return showToast('摄影服务发布失败,请重试')
  // Whoever has been led elsewhere comes back to the editor, and may publish once more: the server knows the series.
  if (!isHere()) return
  SeriesPublishForm.resetForm()
  navigator.popUntil(({ name }) => name === RouteTable.mainTabPage)
}

import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { openStep } from './openSeriesEditor'
import { SeriesPublishForm } from './SeriesPublishForm'
import { firstIncompleteStep } from './seriesSteps'
import { tellIncomplete } from './tellIncomplete'

/** 立刻发布 of a new series, whose photos have all arrived. */
export async function submitSeries() {
  const { form, images, request } = SeriesPublishForm.of(SeriesType.Publish)
  const missing = firstIncompleteStep(form.value, images.value)
  if (missing) return tellIncomplete(missing, (step) => openStep(step, SeriesType.Publish))
  const isHere = rememberPlace()
  LoadingDialog.show({ text: '发布摄影服务中,请稍后', staysOnBack: true })
  const response = await ApiClient.post('/works/up_series/', request)
  LoadingDialog.hide()
  if (!response.ok) return showToast(response.reasonOr('摄影服务发布失败,请重试'))
  // Whoever has been led elsewhere comes back to the editor, and may publish once more: the server knows the series.
  if (!isHere()) return
  SeriesPublishForm.resetForm()
  navigator.popToMain()
  showToast('发布摄影服务成功')
}

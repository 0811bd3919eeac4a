import { navigator } from '@/core/navigator'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { sendStep } from '@/ui/dialogs/sendStep'
import { openStep } from './openSeriesEditor'
import { SeriesPublishForm } from './SeriesPublishForm'
import { firstIncompleteStep } from './seriesSteps'
import { tellIncomplete } from './tellIncomplete'

/** 立刻发布 of a new series, whose photos have all arrived. */
export async function submitSeries() {
  const { form, images, request } = SeriesPublishForm.of(SeriesType.Publish)
  const missing = firstIncompleteStep(form.value, images.value, SeriesType.Publish)
  if (missing) return tellIncomplete(missing, (step) => openStep(step, SeriesType.Publish))
  await sendStep({
    send: () => ApiClient.post('/works/up_series/', request),
    text: '发布摄影服务中,请稍后',
    failed: '摄影服务发布失败,请重试',
    // Whoever has been led elsewhere comes back to the editor, and may publish once more: the server knows the series.
    goOn() {
      SeriesPublishForm.resetForm()
      navigator.popToMain()
    },
  })
}

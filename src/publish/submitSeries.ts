import { navigator } from '@/core/navigator'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { sendStep } from '@/ui/dialogs/sendStep'
import { openStep } from './openSeriesEditor'
import { SeriesPublishForm } from './SeriesPublishForm'
import { firstIncompleteStep } from './seriesSteps'
import { tellIncomplete } from './tellIncomplete'

/** Publishes the new series (立刻发布). Call it when all its photos are uploaded. */
export async function submitSeries() {
  const { form, images, request } = SeriesPublishForm.of(SeriesType.Publish)
  const missing = firstIncompleteStep(form.value, images.value, SeriesType.Publish)
  if (missing) return tellIncomplete(missing, (step) => openStep(step, SeriesType.Publish))
  await sendStep({
    send: () => ApiClient.post('/works/up_series/', request),
    text: '发布摄影服务中,请稍后',
    failed: '摄影服务发布失败,请重试',
    // Not called if the user has left the page. The draft then stays, and publishing it again is idempotent: the server knows its id.
    goOn() {
      SeriesPublishForm.resetForm()
      navigator.popToMain()
    },
  })
}

import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { handOver } from '@/media/upload/handOver'
import { SeriesImageUploadTask } from '@/media/upload/UploadImageTask'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import type { SectionImages, SeriesPublishForm } from './SeriesPublishForm'
import { sectionChanges } from './sectionChanges'

const kinds = {
  [SeriesType.Edit]: { taskType: 'editSeries', pictures: '/works/edit_series_img/', name: '编辑' },
  [SeriesType.Copy]: { taskType: 'copySeries', pictures: '/works/copy_series_img/', name: '复制' },
} as const

/**
 * 立刻发布 of an old series or a copy. `loaded`: its pictures as the server has them; what has come and gone since follows from
 * them. With new photos the queue does all of it. False: nothing was saved, and the menu stays.
 */
export async function saveSeries(
  written: SeriesPublishForm,
  loaded: SectionImages,
  type: SeriesType.Edit | SeriesType.Copy,
): Promise<boolean> {
  const { taskType, pictures, name } = kinds[type]
  const publish = written.form.value
  const { spu_id = '' } = publish
  const changes = sectionChanges(loaded, written.images.value)
  const added = changes.flatMap(({ section, added: images }) =>
    images.map((image) => new SeriesImageUploadTask(image, section, spu_id)),
  )
  const removed = changes
    .filter((change) => change.removed.length > 0)
    .map((change) => ({ key_name: change.section, spu_id, img_url_list: change.removed }))
  if (added.length > 0) return handOver({ taskType, sourceItems: added, finishParams: { delete: removed, publish } })

  const isHere = rememberPlace()
  LoadingDialog.show({ staysOnBack: true })
  const isSaved = await send()
  LoadingDialog.hide()
  showToast(isSaved ? `摄影服务${name}成功` : `摄影服务${name}失败,请重试`)
  if (!isSaved) return false
  eventBus.fire(new SeriesChangedEvent())
  if (isHere()) navigator.popToMain()
  return true

  /** Pictures that were not deleted would stand in the saved series: so the first refusal ends it. */
  async function send(): Promise<boolean> {
    for (const entry of removed) if (!(await ApiClient.delete(pictures, entry)).ok) return false
    const answer =
      type === SeriesType.Edit
        ? ApiClient.put('/works/up_series/', publish)
        : ApiClient.post('/works/up_copy_series/', publish)
    return (await answer).ok
  }
}

import { SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { handOver } from '@/media/upload/handOver'
import { SeriesImageUploadTask } from '@/media/upload/UploadImageTask'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { sendStep } from '@/ui/dialogs/sendStep'
import { editDraft } from './SeriesEditDraft'
import type { SeriesPublishForm } from './SeriesPublishForm'
import { seriesChanges } from './seriesChanges'

const kinds = {
  [SeriesType.Edit]: { taskType: 'editSeries', pictures: '/works/edit_series_img/', name: '编辑' },
  [SeriesType.Copy]: { taskType: 'copySeries', pictures: '/works/copy_series_img/', name: '复制' },
} as const

/**
 * Saves an existing series or a copy (立刻发布). It sends the whole form. For an existing series it adds `before`, the old values of the
 * changed fields: the upload queue may hold the form for days, and the server needs them to keep what another phone has saved since.
 * With new photos, the upload queue sends all of it. False: nothing was saved, and the menu stays open.
 */
export async function saveSeries(
  written: SeriesPublishForm,
  type: SeriesType.Edit | SeriesType.Copy,
): Promise<boolean> {
  const { taskType, pictures, name } = kinds[type]
  const { spu_id = '' } = written.form.value
  const { before, sections } = seriesChanges(written)
  const isEdit = type === SeriesType.Edit
  const publish = { ...written.request, ...(isEdit && { before }) }
  const added = sections.flatMap(({ section, added: images }) =>
    images.map((image) => new SeriesImageUploadTask(image, section, spu_id)),
  )
  const removed = sections
    .filter((change) => change.removed.length > 0)
    .map((change) => ({ key_name: change.section, spu_id, img_url_list: change.removed }))
  if (added.length > 0) {
    const { title, old_spu_id } = written.form.value
    const source = isEdit ? { spu_id } : { spu_id: String(old_spu_id), new_copy_spu_id: spu_id }
    const page = {
      name: RouteTable.editSeriesPage,
      arguments: { series_type: type, ...source, username: AppGlobals.currentUser?.username },
    }
    const form = { title, draft: editDraft(type, source.spu_id), page }
    return handOver({ taskType, sourceItems: added, finishParams: { delete: removed, publish }, form })
  }

  const { ok } = await sendStep({
    send,
    done: `摄影服务${name}成功`,
    failed: `摄影服务${name}失败,请重试`,
    event: new SeriesChangedEvent(),
    goOn: () => navigator.popToMain(),
  })
  return ok

  /** Saves the form only after all deletions have succeeded: else the saved series would still show deleted photos. */
  async function send(): Promise<ApiResponse> {
    let refusal: ApiResponse | undefined
    for (const entry of removed) {
      const answer = await ApiClient.delete(pictures, entry)
      if (!answer.ok) refusal ??= answer
    }
    if (refusal) return refusal
    return isEdit ? ApiClient.put('/works/up_series/', publish) : ApiClient.post('/works/up_copy_series/', publish)
  }
}

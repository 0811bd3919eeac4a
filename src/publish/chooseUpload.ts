import { most } from '@/agreed/limits'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { pickImages } from '@/media/picker/pickImages'
import { DraftStore, workDraft } from '@/storage/DraftStore'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'

/**
 * Lets the photographer publish a work, with photos of the phone or of an order. `tag` is added to the work; without a tag, an
 * article is offered, too.
 */
export function chooseUpload(tag?: string) {
  const options = [{ title: '本地上传' }, { title: '云盘选择' }, ...(tag ? [] : [{ title: '发布攻略' }])]
  ActionSheet.showOptions(options, async (index) => {
    if (index === 1) return navigator.push(RouteTable.cameramanAlbumPage, { type: 1, tag })
    if (index === 2) return navigator.push(RouteTable.userPublishArticlePage)
    // A draft that a reload has interrupted has its photos already.
    if (DraftStore.read(workDraft)) return navigator.push(RouteTable.publishSamplePhotoPage, { tag })
    // Preload the next page while the user picks photos: offline it could not be opened.
    attempt('chooseUpload', () => import('./PublishWorksPage'))
    const assets = await pickImages(most.pictures)
    if (assets?.length) navigator.push(RouteTable.publishSamplePhotoPage, { assets, tag })
  })
}

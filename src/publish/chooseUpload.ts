import { most } from '@/agreed/limits'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { pickImages } from '@/media/picker/pickImages'
import { DraftStore, workDraft } from '@/storage/DraftStore'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'

/**
 * Lets a photographer publish a work, from the phone or from the photos of his orders. It gets the tag, if there is one; without
 * one he may also write an article.
 */
export function chooseUpload(tag?: string) {
  const options = [{ title: '本地上传' }, { title: '云盘选择' }, ...(tag ? [] : [{ title: '发布攻略' }])]
  ActionSheet.showOptions(options, async (index) => {
    if (index === 1) return navigator.push(RouteTable.cameramanAlbumPage, { type: 1, tag })
    if (index === 2) return navigator.push(RouteTable.userPublishArticlePage)
    // One that a reload has broken off has its photos.
    if (DraftStore.read(workDraft)) return navigator.push(RouteTable.publishSamplePhotoPage, { tag })
    // While he chooses: with the photos in hand he must not stand before a page that a lost line keeps back.
    attempt('chooseUpload', () => import('./PublishWorksPage'))
    const assets = await pickImages(most.pictures)
    if (assets?.length) navigator.push(RouteTable.publishSamplePhotoPage, { assets, tag })
  })
}

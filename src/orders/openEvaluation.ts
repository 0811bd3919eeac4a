import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sentForms } from '@/media/upload/sentForms'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { findUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import type { AlbumItem } from './AlbumItem'

/**
 * Opens the page where the signed-in user, customer or photographer, rates an order. Pass the photos if they are loaded already: else the
 * page's layout shifts when they arrive.
 */
export function openEvaluation(
  { order_id, camerist_id, isDeliveredElsewhere, refine_imgs }: OrderDetail,
  photos: UploadedImage[] | undefined = refine_imgs,
) {
  const customer = camerist_id !== ApiClient.currentUsername()
  // The photos were delivered outside the app, so customers add their own.
  const isLoaclImage = customer && isDeliveredElsewhere
  const sent = findUpload('evaluation', order_id)
  if (sent?.isRefused) return void sentForms.giveBack(sent, (task) => UploadImageTaskManager.instance.removeTask(task))
  if (sent) return showToast('发布评价中')
  navigator.push(RouteTable.evaluationPage, {
    customer,
    orderId: order_id,
    camerist_id,
    isLoaclImage,
    imageList: photos,
  })
}

/** Opens the page where a customer publishes a story with the photos. */
export function openStory({ order_id, camerist_id }: OrderDetail) {
  navigator.push(RouteTable.evaluationPage, { customer: true, orderId: order_id, camerist_id, pageType: 'story' })
}

/** Opens the page where a photographer publishes photos of an album, with `tag` if it is given. */
export function publishAlbum({ order_id, title, spu_id, refines }: AlbumItem, tag?: string) {
  navigator.push(RouteTable.evaluationPage, {
    customer: false,
    orderId: order_id,
    pageType: 'guestPiece',
    relate_title: title,
    relate_id: spu_id,
    imageList: refines,
    tag,
  })
}

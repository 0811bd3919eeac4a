/*
 * Downloads one server picture into the phone's gallery and turns failures into a log entry and a
 * toast instead of passing them to the caller.
 */
import { AppLogger } from '@/core/AppLogger'
import type { UploadedImage } from '@/models/UploadedImage'
import { saveBytesToGallery } from '@/platform/media/gallery'
import { showToast } from '@/platform/showToast'
import { ImageUploadService } from './ImageUploadService'

/** Saves one picture of the server to the phone. */
export async function downloadImage({ ori_image, img_url, name }: UploadedImage) {
  try {
    const file = await ImageUploadService.download(ori_image || img_url || '', { name })
    // An empty result joins the failure path below.
    if (!file) throw new Error('The server no longer has it')
    await saveBytesToGallery(file)
  } catch (error) {
    AppLogger.error(error, 'downloadImage')
    showToast('下载失败')
  }
}

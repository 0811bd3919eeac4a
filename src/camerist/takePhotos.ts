import { hasSameBytes } from '@/platform/hasSameBytes'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'

/**
 * Of the picked photos those that an application can take beside the ones that it has. One that cannot be shown would stop
 * the whole of it later. And the server keeps equal pictures once: the next one would take the place of the second.
 *
 * Each comes as soon as it has been looked at: with ten large ones all together would take seconds.
 */
export async function* takePhotos(picked: readonly AlbumAsset[], held: readonly AlbumAsset[]) {
  // The picture is what counts: what leaves the phone is without the data by which two files of one photo differ.
  const seen = await Promise.all(held.map((photo) => photoLibrary.thumbnail(photo)))
  for (const photo of picked) {
    const picture = await photoLibrary.thumbnail(photo)
    if (!picture) {
      showToast('这张照片无法显示，请换一张')
      continue
    }
    const twins = await Promise.all(seen.map((other) => other && hasSameBytes(other, picture)))
    if (twins.includes(true)) showToast('同一张照片只能使用一次，请换一张')
    else yield photo
    seen.push(picture)
  }
}

import { inTurn } from '@/core/inTurn'
import { rememberPlace } from '@/core/rememberPlace'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'

/** Photos are taken in the order in which they were chosen. */
const oneByOne = inTurn(1)

/**
 * Before a form is sent: what has just been picked may not be in it yet, for a large photo takes a second. False: its writer has left
 * the page meanwhile.
 */
export const photosAreTaken = () => {
  const isHere = rememberPlace()
  return oneByOne(async () => isHere())
}

/**
 * Takes the picked photos into a form, but for those that cannot be shown: one of them would stop the whole upload later.
 *
 * Each is taken as soon as it has been looked at: with ten large ones all together would take seconds.
 */
export const takePhotos = (picked: readonly AlbumAsset[], take: (photo: AlbumAsset) => void) =>
  oneByOne(async () => {
    for (const photo of picked) {
      if (await photoLibrary.thumbnail(photo)) take(photo)
      else showToast('这张照片无法显示，请换一张')
    }
  })

import { inTurn } from '@/core/inTurn'
import { rememberPlace } from '@/core/rememberPlace'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'

/** A queue: photos are added in the order in which they were chosen. */
const oneByOne = inTurn(1)

/**
 * Call it before a form is sent: waits until all picked photos have been checked, which takes a second for a large one. False if the user
 * has left the page meanwhile.
 */
export const photosAreTaken = () => {
  const isHere = rememberPlace()
  return oneByOne(async () => isHere())
}

/**
 * Checks whether picked photos can be shown: one that cannot would stop the whole upload later. Calls `take` or `refuse` with each photo as
 * soon as it has been checked, because checking ten large ones takes seconds.
 */
export const takePhotos = (
  picked: readonly AlbumAsset[],
  { take, refuse }: { take?: (photo: AlbumAsset) => void; refuse?: (photo: AlbumAsset) => void },
) =>
  oneByOne(async () => {
    for (const photo of picked) {
      if (await photoLibrary.thumbnail(photo)) take?.(photo)
      else {
        refuse?.(photo)
        showToast('这张照片无法显示，请换一张')
      }
    }
  })

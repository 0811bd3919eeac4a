import { inTurn } from '@/core/inTurn'
import { rememberPlace } from '@/core/rememberPlace'
import { hasSameBytes } from '@/platform/hasSameBytes'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'

/** Photos are looked at before they are taken. Two choices side by side could take the same one twice. */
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
 * Of the picked photos those that a form can take beside the ones that it has. One that cannot be shown would stop the whole of it
 * later. And the server keeps equal pictures once: the next one would take the place of the second.
 *
 * Each is taken as soon as it has been looked at: with ten large ones all together would take seconds.
 */
export const takePhotos = (
  picked: readonly AlbumAsset[],
  take: (photo: AlbumAsset) => void,
  /** What the form has when their turn comes. */
  readHeld: () => readonly AlbumAsset[] = () => [],
) =>
  oneByOne(async () => {
    // The picture is what counts: what leaves the phone is without the data by which two files of one photo differ.
    const seen = await Promise.all(readHeld().map((photo) => photoLibrary.thumbnail(photo)))
    for (const photo of picked) {
      const picture = await photoLibrary.thumbnail(photo)
      if (!picture) {
        showToast('这张照片无法显示，请换一张')
        continue
      }
      const twins = await Promise.all(seen.map((other) => other && hasSameBytes(other, picture)))
      if (twins.includes(true)) showToast('同一张照片只能使用一次，请换一张')
      else take(photo)
      seen.push(picture)
    }
  })

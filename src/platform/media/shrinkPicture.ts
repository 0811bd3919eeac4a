import { encodeJpeg, type JpegPicture } from './encodeJpeg'
import { type PictureHead, readPictureHead } from './readPictureHead'

export interface ShrinkOptions {
  /** The picture shrinks until its first side meets its minimum. It is never enlarged. */
  minWidth?: number
  minHeight?: number
  /** 0 to 100 */
  quality?: number
}

/** Makes an upright JPEG, without whatever the camera wrote into the file. It fails for a file that is no picture. */
export async function shrinkPicture(
  file: Blob,
  { minWidth = 1080, minHeight = 1080, quality = 90 }: ShrinkOptions = {},
): Promise<JpegPicture> {
  const head = await readPictureHead(file)
  if (!head) throw new Error('Not a picture')
  const shrinking = Math.max(1, Math.min(head.width / minWidth, head.height / minHeight))
  const size = { width: Math.round(head.width / shrinking), height: Math.round(head.height / shrinking) }
  const picture = (await decodeSmall(file, head, size.width / head.width)) ?? (await createImageBitmap(file))
  try {
    return await encodeJpeg(picture, size, quality)
  } finally {
    picture.close()
  }
}

/**
 * Chromium decodes a JPEG straight into a smaller picture, by eighths: half the time, and a fraction of the memory.
 * Nothing where that is missing, or where it does not say that it turns pictures upright.
 */
async function decodeSmall(file: Blob, { type, turn, ...upright }: PictureHead, share: number) {
  if (typeof ImageDecoder === 'undefined' || type !== 'image/jpeg') return undefined
  const [width, height] = turn > 4 ? [upright.height, upright.width] : [upright.width, upright.height]
  const eighths = Math.ceil(share * 8) / 8
  const wanted = { desiredWidth: Math.ceil(width * eighths), desiredHeight: Math.ceil(height * eighths) }
  const decoder = new ImageDecoder({ data: file.stream(), type, ...wanted })
  try {
    const { image } = await decoder.decode()
    if (turn === 1 || 'rotation' in image) return image
    image.close()
  } catch {
    // The other way reads damaged files that this one refuses.
  } finally {
    decoder.close()
  }
  return undefined
}

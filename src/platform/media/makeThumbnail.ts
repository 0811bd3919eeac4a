import { compressImage } from './imageCodec'
import { videoThumbnail } from './videoCodec'

/** Fills a third of the screen's width, on the sharpest phones too. */
export const usualSide = 300

/** A small picture of a file for grids and lists. Undefined for a file that cannot be shown. */
export async function makeThumbnail(file: Blob, kind: 'image' | 'video', side = usualSide) {
  try {
    if (kind === 'video') return await videoThumbnail(file, side)
    return (await compressImage(file, { minWidth: side, minHeight: side, quality: 80 })).file
  } catch {
    return undefined
  }
}

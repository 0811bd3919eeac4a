import { readPictureHead } from './readPictureHead'

/**
 * Chromium decodes a JPEG straight into a smaller picture, by eighths: half the time, and a fraction of the memory. The
 * picture is at least as large as asked for, and upright. Nothing where that is missing, or the file has no such kind.
 */
export async function decodeSmall(file: Blob, width: number, height: number): Promise<ImageBitmap | undefined> {
  if (typeof ImageDecoder === 'undefined') return undefined
  const head = await readPictureHead(file)
  if (head?.type !== 'image/jpeg') return undefined
  const eighths = Math.ceil(8 * Math.max(width / head.width, height / head.height)) / 8
  if (eighths >= 1) return undefined
  const [stored, storedHeight] = head.turn > 4 ? [head.height, head.width] : [head.width, head.height]
  const wanted = { desiredWidth: Math.ceil(stored * eighths), desiredHeight: Math.ceil(storedHeight * eighths) }
  const decoder = new ImageDecoder({ data: file.stream(), type: head.type, ...wanted })
  try {
    const { image } = await decoder.decode()
    try {
      // Browsers that do not tell how a frame is turned may not turn it either. Drawn itself, a frame would stay in the
      // browser's cache of pictures: hundreds of megabytes after some photos.
      if (head.turn === 1 || 'rotation' in image) return await createImageBitmap(image)
    } finally {
      image.close()
    }
  } catch {
    // Damaged files that this way refuses may still be read by the other.
  } finally {
    decoder.close()
  }
  return undefined
}

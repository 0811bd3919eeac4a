import { readPictureHead } from './readPictureHead'

/**
 * Chromium decodes a JPEG straight into a smaller picture, by eighths: half the time, and a fraction of the memory. The
 * picture is at least as large as asked for, and upright. Undefined in other browsers, and for other files.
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
      // Browsers whose frames have no `rotation` may not turn them upright. The frame is copied into a bitmap: drawn directly, it
      // would stay in the browser's image cache, hundreds of megabytes after some photos.
      if (head.turn === 1 || 'rotation' in image) return await createImageBitmap(image)
    } finally {
      image.close()
    }
  } catch {
    // `createImageBitmap` may still read a damaged file that this decoder refuses.
  } finally {
    decoder.close()
  }
  return undefined
}

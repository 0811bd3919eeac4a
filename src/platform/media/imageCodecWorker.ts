import { answerQuestions } from '@/platform/WorkerLink'
import { decodeSmall } from './decodeSmall'
import type { ImageEncodeRequest } from './imageCodec'

function redrawAtSize(image: ImageBitmap, width: number, height: number): OffscreenCanvas {
  const canvas = new OffscreenCanvas(Math.max(1, Math.floor(width)), Math.max(1, Math.floor(height)))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No room to draw a picture')
  context.imageSmoothingQuality = 'high'
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas
}

let last: Promise<unknown> = Promise.resolve()

const decode = async (file: Blob, width?: number, height?: number) =>
  (width && height ? await decodeSmall(file, width, height) : undefined) ?? (await createImageBitmap(file))

async function encode({ image, width, height, quality }: ImageEncodeRequest): Promise<Blob> {
  const picture = image instanceof Blob ? await decode(image, width, height) : image
  try {
    const canvas = redrawAtSize(picture, width ?? picture.width, height ?? picture.height)
    return await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })
  } finally {
    picture.close()
  }
}

/** One after the other: a decoded photo takes some fifty megabytes. */
answerQuestions((request: ImageEncodeRequest) => {
  const encoded = last.then(() => encode(request))
  last = encoded.catch(() => {})
  return encoded
})

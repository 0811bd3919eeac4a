import { ImageTypeSniffer, QVImageFormat } from '@/platform/media/ImageTypeSniffer'
import { encodeRawImage, loadUiImage } from '@/platform/media/imageCodec'
import { readPictureHead } from '@/platform/media/readPictureHead'
import { drawnBubble, fitBubble, type Size, scale, whole } from './bubbleSize'
import type { ChatMedia } from './database/ChatBlobDao'

/** What a picture message carries: the picture, and a small one with the size of its bubble. */
type PreparedChatImage = Required<ChatMedia>

const longSide = 1080
/** Pixels of the thumbnail for each px of the bubble: sharp on every phone. */
const sharpness = 3

/** Large pictures shrink to some 1080 pixels. Long strips keep enough to be read. */
export function chatPictureSize({ width, height }: Size): Size {
  const ratio = width / height
  const isLarge = width > longSide && height > longSide
  const isStrip = ratio > 2 || ratio < 0.5
  if ((width < longSide && height < longSide) || (isStrip && !isLarge)) return { width, height }
  const fitsHeight = isLarge ? ratio > 2 : ratio <= 1
  return whole(fitsHeight ? scale({ width, height }, longSide / height) : scale({ width, height }, longSide / width))
}

/** The size of a picture. One that cannot be read counts as a square. */
async function sizeOf(source: Blob | ImageBitmap): Promise<Size> {
  if (!(source instanceof Blob)) return source
  const head = await readPictureHead(source)
  if (head) return head
  const image = await loadUiImage(source)
  const size = image ? { width: image.width, height: image.height } : { width: 1, height: 1 }
  image?.close()
  return size
}

const bytesOf = async (file: Blob) => new Uint8Array(await file.arrayBuffer())

/** Encodes a picture. A GIF stays as it is, so that it still moves. */
async function compress(source: Blob | ImageBitmap, size: Size, quality: number): Promise<Uint8Array> {
  const bytes = source instanceof Blob ? await bytesOf(source) : undefined
  if (bytes && ImageTypeSniffer.detect(bytes) === QVImageFormat.gif) return bytes
  return bytesOf(await encodeRawImage({ image: source, ...whole(size), quality }))
}

/** The small picture for a bubble, whose size came with the message or follows from the picture. */
export async function makeChatThumbnail(data: Uint8Array, given?: Size): Promise<PreparedChatImage['thumbnail']> {
  const file = new Blob([data as Uint8Array<ArrayBuffer>])
  const size = await sizeOf(file)
  const bubble = given ?? fitBubble(size)
  const drawn = drawnBubble(bubble)
  const covering = Math.max(drawn.width / size.width, drawn.height / size.height)
  // If that fails, the whole picture is its own thumbnail.
  const small = await compress(file, scale(size, Math.min(1, covering * sharpness)), 25).catch(() => data)
  return { data: small, ...bubble }
}

/** Makes a chosen or drawn picture ready for a chat. Fails for one that this browser cannot show: other phones could not, either. */
export async function prepareChatImage(source: Blob | ImageBitmap): Promise<PreparedChatImage> {
  const size = await sizeOf(source)
  const data = await compress(source, chatPictureSize(size), 50)
  return { data, thumbnail: await makeChatThumbnail(data, fitBubble(size)) }
}

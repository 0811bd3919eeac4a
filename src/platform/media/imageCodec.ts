import { WorkerLink } from '@/platform/WorkerLink'
import { readPictureHead } from './readPictureHead'

export interface ImageEncodeRequest {
  /** A file, or a picture that was drawn. */
  image: Blob | ImageBitmap
  /** In pixels; the picture's own if left out. The picture is stretched to them. */
  width?: number
  height?: number
  /** From 0 to 100. */
  quality: number
}

let worker: WorkerLink<ImageEncodeRequest, Blob> | undefined

/** Starts the worker, if it is not running. Call it early: the first picture may come when the phone is offline. */
export function startImageCodec(): WorkerLink<ImageEncodeRequest, Blob> {
  if (!worker || worker.ended) {
    worker = new WorkerLink(new Worker(new URL('./imageCodecWorker.ts', import.meta.url), { type: 'module' }))
  }
  return worker
}

/** Makes a JPEG in the background: upright, without the camera's data, white where the picture is transparent. */
export const encodeRawImage = (request: ImageEncodeRequest): Promise<Blob> => startImageCodec().ask(request)

/** An upright picture to draw on a canvas, or undefined for a file that is none. Close it after use: it takes much memory. */
export async function loadUiImage(file: Blob | Promise<Blob>): Promise<ImageBitmap | undefined> {
  try {
    return await createImageBitmap(await file)
  } catch {
    return undefined
  }
}

export interface JpegPicture {
  file: Blob
  width: number
  height: number
}

interface CompressOptions {
  minWidth?: number
  minHeight?: number
  /** From 0 to 100. */
  quality?: number
}

/** Makes a copy for the server: the photo shrinks until one side reaches its minimum. It is never enlarged. */
export async function compressImage(
  file: Blob,
  { minWidth = 1080, minHeight = 1080, quality = 90 }: CompressOptions = {},
): Promise<JpegPicture> {
  const head = await readPictureHead(file)
  if (!head) throw new Error('Not a picture')
  const shrinking = Math.max(1, Math.min(head.width / minWidth, head.height / minHeight))
  const size = { width: Math.round(head.width / shrinking), height: Math.round(head.height / shrinking) }
  return { file: await encodeRawImage({ image: file, quality, ...size }), ...size }
}

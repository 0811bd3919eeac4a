import { encodeRawImage } from './imageCodec'

interface OpenVideo {
  element: HTMLVideoElement
  close(): void
}

/** Timeout in milliseconds: some phones send no event at all for a clip that they cannot play, and other thumbnails wait behind it. */
const patience = 20_000
/** When busy, WebKit reports the size of the picture up to 0.1 s after the length. A file without a picture keeps the size 0. */
const sizeDelay = 1000

const once = (element: HTMLVideoElement, event: string) =>
  new Promise<void>((resolve, reject) => {
    element.addEventListener(event, () => resolve(), { once: true })
    element.addEventListener('error', () => reject(element.error ?? new Error('No video')), { once: true })
    AbortSignal.timeout(patience).addEventListener('abort', () => reject(new Error(`The video tells no ${event}`)))
  })

/** Opens a video, so that its size and length are known. Throws if this browser cannot play it. */
export async function openVideo(source: Blob | string): Promise<OpenVideo> {
  const element = document.createElement('video')
  const address = typeof source === 'string' ? source : URL.createObjectURL(source)
  const close = () => {
    element.removeAttribute('src')
    element.load()
    if (typeof source !== 'string') URL.revokeObjectURL(address)
  }
  element.muted = true
  element.playsInline = true
  element.crossOrigin = 'anonymous'
  element.preload = 'metadata'
  element.src = address
  try {
    await once(element, 'loadedmetadata')
    // A recording made by a browser has no length before it has been read to the end.
    if (element.duration === Number.POSITIVE_INFINITY) {
      element.currentTime = Number.MAX_SAFE_INTEGER
      while (element.duration === Number.POSITIVE_INFINITY) await once(element, 'durationchange')
    }
    if (element.videoWidth === 0) {
      await Promise.race([once(element, 'resize'), new Promise((resolve) => setTimeout(resolve, sizeDelay))])
    }
    if (element.videoWidth === 0) throw new Error('No picture in this video')
    return { element, close }
  } catch (error) {
    close()
    throw error
  }
}

/** Retries, since a video may fire `seeked` a moment before its frame is there. */
async function takeFrame(element: HTMLVideoElement, size: ImageBitmapOptions): Promise<ImageBitmap> {
  for (let tries = 1; ; tries++) {
    try {
      return await createImageBitmap(element, size)
    } catch (error) {
      if (tries === 50) throw error
      await new Promise((resolve) => setTimeout(resolve, 20))
    }
  }
}

/** A frame near the beginning, where the picture has faded in. A clip of the server is not downloaded as a whole for it. */
export async function videoThumbnail(source: Blob | string, side: number): Promise<Blob> {
  const { element, close } = await openVideo(source)
  try {
    element.currentTime = Math.min(0.5, element.duration / 2)
    await once(element, 'seeked')
    const { videoWidth, videoHeight } = element
    const shrinking = Math.max(1, Math.min(videoWidth, videoHeight) / side)
    const size = { resizeWidth: Math.round(videoWidth / shrinking), resizeHeight: Math.round(videoHeight / shrinking) }
    return await encodeRawImage({ image: await takeFrame(element, size), quality: 80 })
  } finally {
    close()
  }
}

import { encodeRawImage } from './imageCodec'

export interface Camera {
  /** As in `listCameras`. It stays the same as long as the page is open. */
  readonly id: string
  /** The camera on the user's side, whose preview is mirrored. */
  readonly isFront: boolean
  readonly hasTorch: boolean
  setTorch(isOn: boolean): Promise<void>
  /** What is seen at this moment, upright, as a JPEG. */
  takePicture(): Promise<File>
  close(): void
}

/** The phone has no camera, or the browser denies it to pages that were loaded over plain http. */
export class NoCameraError extends Error {}

/** The types of cameras lack `torch`. */
type Torch = MediaTrackCapabilities & { torch?: boolean }

const devices = () => {
  const { mediaDevices } = window.navigator
  if (!mediaDevices?.getUserMedia) throw new NoCameraError()
  return mediaDevices
}

/** Before the first one is open, browsers do not tell the ids. */
export async function listCameras(): Promise<string[]> {
  const all = await devices().enumerateDevices()
  return all.filter(({ kind }) => kind === 'videoinput').map(({ deviceId }) => deviceId)
}

/** Shows a camera in a video element: the one with this id, or the one on the phone's back. */
export async function openCamera(video: HTMLVideoElement, id?: string): Promise<Camera> {
  const which: MediaTrackConstraints = id ? { deviceId: { exact: id } } : { facingMode: 'environment' }
  const size = { width: { ideal: 1920 }, height: { ideal: 1080 } }
  const stream = await devices()
    .getUserMedia({ video: { ...which, ...size } })
    .catch((error) => {
      throw error.name === 'NotFoundError' ? new NoCameraError() : error
    })
  const [track] = stream.getVideoTracks()
  const close = () => {
    // Keeps the last frame in the element.
    video.pause()
    track?.stop()
  }
  try {
    video.srcObject = stream
    await video.play()
  } catch (error) {
    close()
    throw error
  }
  const { deviceId = '', facingMode } = track?.getSettings() ?? {}
  return {
    id: deviceId,
    isFront: facingMode === 'user',
    hasTorch: (track?.getCapabilities?.() as Torch | undefined)?.torch === true,
    async setTorch(isOn) {
      await track?.applyConstraints({ advanced: [{ torch: isOn } as MediaTrackConstraintSet] })
    },
    async takePicture() {
      const picture = await encodeRawImage({ image: await createImageBitmap(video), quality: 92 })
      return new File([picture], `${Date.now()}.jpg`, { type: 'image/jpeg' })
    },
    close,
  }
}

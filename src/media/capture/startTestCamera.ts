import { vi } from 'vitest'

/** For tests: a phone with a camera on its back and one on its front, which both film a canvas. */
export function startTestCamera(names = ['back', 'front']) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 240 })
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  const tracks: MediaStreamTrack[] = []
  const opened: string[] = []
  // The stream of a canvas has new frames only when the canvas changes.
  const timer = setInterval(() => pen.fillRect(0, 0, 1, 1), 30)

  const open = vi.spyOn(window.navigator.mediaDevices, 'getUserMedia').mockImplementation(async ({ video } = {}) => {
    const { exact } = ((video as MediaTrackConstraints).deviceId ?? {}) as ConstrainDOMStringParameters
    const name = String(exact ?? names[0])
    const stream = canvas.captureStream()
    const [track] = stream.getVideoTracks() as [MediaStreamTrack]
    track.getSettings = () => ({ deviceId: name })
    tracks.push(track)
    opened.push(name)
    return stream
  })
  const list = names.map((deviceId) => ({ kind: 'videoinput', deviceId }) as MediaDeviceInfo)
  vi.spyOn(window.navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(list)
  return {
    pen,
    open,
    /** In the order in which they were opened. */
    opened,
    on: () => tracks.filter(({ readyState }) => readyState === 'live').length,
    end: () => clearInterval(timer),
  }
}

/** Simulates that the user goes to another app, or comes back. */
export function hideApp(isHidden: boolean) {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
  document.dispatchEvent(new Event('visibilitychange'))
}

import { type RefObject, useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { appLifecycle } from '@/platform/appWindow'
import { type Camera, openCamera } from '@/platform/media/openCamera'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'

function subscribe(onChange: () => void) {
  const subscription = appLifecycle.subscribe(onChange)
  return () => subscription.unsubscribe()
}

interface CameraOptions {
  /** The one on the phone's back when left out. */
  id?: string
  isPaused?: boolean
  onError: (error: unknown) => void
}

/** Keeps a camera open in a video element, but only while page and app are seen. */
export function useCamera(video: RefObject<HTMLVideoElement | null>, { id, isPaused = false, onError }: CameraOptions) {
  const [camera, setCamera] = useState<Camera>()
  const [attempt, setAttempt] = useState(0)
  const isHidden = useSyncExternalStore(subscribe, () => document.hidden)
  const isWanted = useIsOnTop() && !isHidden && !isPaused
  const fail = useEffectEvent(onError)
  /** Phones open one camera at a time: the next waits until the last is closed. */
  const closed = useRef<Promise<void>>(Promise.resolve())

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks the browser anew
  useEffect(() => {
    const element = video.current
    if (!isWanted || !element) return
    let isLeft = false
    const opening = closed.current.then(() => (isLeft ? undefined : openCamera(element, id)))
    opening.then(
      (opened) => !isLeft && setCamera(opened),
      (error) => !isLeft && fail(error),
    )
    return () => {
      isLeft = true
      setCamera(undefined)
      closed.current = opening.then(
        (opened) => opened?.close(),
        () => {},
      )
    }
  }, [video, id, isWanted, attempt])

  return { camera, openAgain: () => setAttempt((count) => count + 1) }
}

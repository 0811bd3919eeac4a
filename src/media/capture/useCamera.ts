import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { navigator } from '@/core/navigator'
import { isIos } from '@/platform/isIos'
import { type Camera, NoCameraError, openCamera } from '@/platform/media/openCamera'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'

interface CameraOptions {
  /** The one on the phone's back when left out. */
  id?: string
  isPaused?: boolean
  /** The phone has no camera, or the browser keeps it from this page. */
  onMissing: () => void
  /** The user refuses the camera. By default the page closes then. */
  onRefused?: () => void
}

function askForPermission(onAllow: () => void, onRefused: () => void) {
  if (isIos()) {
    const message = '请在iPhone的"设置-隐私-相机/麦克风"选项中,允许Quovix访问你的摄像头和麦克风。'
    ConfirmDialog.show(message, { onConfirm: onRefused })
    return
  }
  ConfirmDialog.show('是否允许Quovix访问你的摄像头和麦克风?', {
    cancelText: '禁止使用',
    confirmText: '始终允许',
    onCancel: onRefused,
    onConfirm: onAllow,
  })
}

/**
 * Shows a camera in a video element, and closes it while the page or app is hidden. If it cannot be opened, it stays closed until
 * `openAgain` is called: a new attempt at each return to the page would bring the same dialog again and again.
 */
export function useCamera(
  video: RefObject<HTMLVideoElement | null>,
  { id, isPaused = false, onMissing, onRefused = () => navigator.pop() }: CameraOptions,
) {
  const [camera, setCamera] = useState<Camera>()
  /** Undefined after a failure. `isQuiet`: the user has just tapped 始终允许, so a failure does not open the same dialog again. */
  const [attempt, setAttempt] = useState<{ isQuiet: boolean } | undefined>({ isQuiet: false })
  const isWanted = useIsPageSeen() && !isPaused && attempt !== undefined
  const openAgain = () => setAttempt({ isQuiet: false })
  const fail = useEffectEvent((error: unknown) => {
    setAttempt(undefined)
    if (error instanceof NoCameraError) onMissing()
    else if (!attempt?.isQuiet) askForPermission(() => setAttempt({ isQuiet: true }), onRefused)
  })
  /** Phones open one camera at a time: the next one waits until the one before is closed. */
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

  return { camera, hasFailed: attempt === undefined, openAgain }
}

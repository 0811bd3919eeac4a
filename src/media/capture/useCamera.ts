import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { navigator } from '@/core/navigator'
import { isIos } from '@/platform/isIos'
import { type Camera, NoCameraError, openCamera } from '@/platform/media/openCamera'
import { showToast } from '@/platform/showToast'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { useIsPageSeen, useOnReturn } from '@/ui/visual/useIsPageSeen'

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

const tellRefusal = () => showToast('浏览器禁止了摄像头，请在浏览器设置中允许')

/**
 * Shows a camera in a video element, and closes it while the page or app is hidden. If the user or the browser refuses it, each return to
 * the page is a new attempt, for it may be allowed by then. Such an attempt opens no dialog: the same one would come again and again.
 */
export function useCamera(
  video: RefObject<HTMLVideoElement | null>,
  { id, isPaused = false, onMissing, onRefused = () => navigator.pop() }: CameraOptions,
) {
  const [camera, setCamera] = useState<Camera>()
  const [isRefused, setRefused] = useState(false)
  const ask = () => askForPermission(retry, onRefused)
  /** Undefined after a failure. */
  const [attempt, setAttempt] = useState<{ whenRefused?: () => void } | undefined>({ whenRefused: ask })
  const isWanted = useIsPageSeen() && !isPaused && attempt !== undefined
  const openAgain = () => setAttempt({ whenRefused: ask })
  const retry = () => setAttempt({ whenRefused: tellRefusal })
  useOnReturn(() => isRefused && setAttempt({}))
  const fail = useEffectEvent((error: unknown) => {
    const isMissing = error instanceof NoCameraError
    setAttempt(undefined)
    setRefused(!isMissing)
    if (isMissing) onMissing()
    else attempt?.whenRefused?.()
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
      (opened) => {
        if (isLeft) return
        setCamera(opened)
        setRefused(false)
      },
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

  return {
    camera,
    hasFailed: attempt === undefined,
    openAgain,
    /** For a tap that needs the refused camera: tries again, and tells the user if it is still refused. */
    retryRefused: isRefused ? retry : undefined,
  }
}

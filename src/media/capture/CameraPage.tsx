/*
 * Shows the live picture of a camera, takes a photo and lets the user keep or repeat it.
 * `useCamera` gets the video element and returns the open camera, or none while there is nothing
 * to show. A photo first lives in `shot`, in memory, and lies over the video. `keep` then adds it
 * to the library and closes the page with the new asset, while a repeat just clears `shot`.
 */
import { useEffect, useRef, useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { listCameras } from '@/platform/media/openCamera'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { whyMissing } from '@/platform/whyMissing'
import { StatusDialog } from '@/ui/dialogs/StatusDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { ArrowButton, ShutterButton, SwitchCameraButton } from './CameraButtons'
import styles from './CameraPage.module.css'
import { useCamera } from './useCamera'

interface Shot {
  file: File
  address: string
}

const noCamera = whyMissing('没有检测到摄像头')

/** Takes one photo. The page closes with the asset that it has put into the library, or with nothing. */
export function CameraPage({ confirmText = '确 定' }: { confirmText?: string }) {
  const video = useRef<HTMLVideoElement>(null)
  const [id, setId] = useState<string>()
  const [shot, setShot] = useState<Shot>()
  // A ref, as a second tap must see the change at once and not after the next drawing.
  const isTaking = useRef(false)
  const { camera, openAgain, retryRefused } = useCamera(video, { id, onMissing: () => showToast(noCamera) })
  // The cleanup runs with the old shot when it is replaced or cleared, and when the page closes.
  // Without it the browser would hold each photo in memory.
  useEffect(() => () => URL.revokeObjectURL(shot?.address ?? ''), [shot])

  const switchCamera = async () => {
    const cameras = await listCameras().catch((): string[] => [])
    // With three cameras and the last one open, (2 + 1) % 3 is 0 and leads back to the first. An
    // unknown id has index -1 and also gives the first. An empty list gives NaN as the index,
    // hence undefined.
    const next = cameras[(cameras.indexOf(camera?.id ?? id ?? '') + 1) % cameras.length]
    if (next === undefined) return showToast(noCamera)
    setId(next)
    // `setId` changes nothing when `next` is the id already set, as can happen with a single
    // camera.
    openAgain()
  }

  const takePicture = async () => {
    // After a refusal the shutter asks for the camera again, otherwise it says why there is none.
    if (!camera) return retryRefused ? retryRefused() : showToast(noCamera)
    if (isTaking.current) return
    isTaking.current = true
    try {
      const file = await camera.takePicture()
      setShot({ file, address: URL.createObjectURL(file) })
    } catch (error) {
      AppLogger.error(error, 'takePicture')
    } finally {
      isTaking.current = false
    }
  }

  const keep = async ({ file }: Shot) => {
    StatusDialog.show()
    try {
      const asset = await photoLibrary.add(file, 'Camera')
      StatusDialog.close()
      navigator.pop(asset)
    } catch (error) {
      // `shot` stays as it is, so the user can free some space and confirm the same photo again.
      AppLogger.error(error, 'CameraPage')
      StatusDialog.close()
      showToast('照片保存失败，请检查手机的存储空间')
    }
  }

  return (
    <div className={styles.page}>
      {!camera && <span className={styles.placeholder}>Quovix</span>}
      <video
        ref={video}
        className={styles.picture}
        muted
        playsInline
        data-front={camera?.isFront || undefined}
        hidden={!camera}
      />
      <SwitchCameraButton className={styles.switch} onTap={switchCamera} />
      <ArrowButton label="关闭" direction="down" className={styles.close} onTap={() => navigator.pop()} />
      <ShutterButton className={styles.shutter} onTap={takePicture} />
      {shot && (
        <div className={styles.shot}>
          <img src={shot.address} alt="刚拍的照片" className={styles.picture} />
          <ArrowButton label="重拍" direction="left" className={styles.retake} onTap={() => setShot(undefined)} />
          <DebouncedTapArea className={styles.confirm} data-small onTap={() => keep(shot)}>
            {confirmText}
          </DebouncedTapArea>
        </div>
      )}
    </div>
  )
}

import { type ChangeEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { readQrCode } from '@/platform/media/readQrCode'
import { whyMissing } from '@/platform/whyMissing'
import { AppImages } from '@/ui/AppImages'
import styles from './QrScanView.module.css'
import { useCamera } from './useCamera'

/** `camera` reports a code again as long as it is in view; a `photo` is chosen on purpose each time. */
export type ScanSource = 'camera' | 'photo'

interface QrScanViewProps {
  /** Called with the text of a code, or undefined for a photo without one. The camera pauses until the promise settles. */
  onScan: (text: string | undefined, from: ScanSource) => Promise<void>
  /** Lies over the camera's picture. */
  header?: ReactNode
}

/** Milliseconds between two searches for a code. */
const pause = 150
/** The same after an error, as when the QR reader could not be downloaded. */
const longPause = 3000

/** Looks for QR codes with the camera, or in a photo of the phone. */
export function QrScanView({ onScan, header }: QrScanViewProps) {
  const video = useRef<HTMLVideoElement>(null)
  const [isPaused, setIsPaused] = useState(false)
  const [isMissing, setIsMissing] = useState(false)
  const [isTorchOn, setIsTorchOn] = useState(false)
  const { camera, hasFailed } = useCamera(video, {
    isPaused,
    onMissing: () => setIsMissing(true),
    // The page stays open: photos can still be read.
    onRefused: () => {},
  })

  const handOver = useEffectEvent(async (text: string | undefined, from: ScanSource) => {
    setIsPaused(true)
    try {
      await onScan(text, from)
    } finally {
      setIsPaused(false)
    }
  })

  useEffect(() => {
    if (camera?.hasTorch) camera.setTorch(isTorchOn).catch((error) => AppLogger.warning(error, 'torch'))
  }, [camera, isTorchOn])

  useEffect(() => {
    const element = video.current
    if (!camera || !element) return
    let timer: ReturnType<typeof setTimeout>
    let isOver = false
    const look = async () => {
      let next = pause
      const text = await readQrCode(element).catch((error) => {
        AppLogger.warning(error, 'QrScanView')
        next = longPause
        return undefined
      })
      if (isOver) return
      if (text) handOver(text, 'camera')
      else timer = setTimeout(look, next)
    }
    look()
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [camera])

  const readPhoto = async ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    const [file] = currentTarget.files ?? []
    currentTarget.value = ''
    if (!file) return
    setIsPaused(true)
    handOver(await readQrCode(file).catch(() => undefined), 'photo')
  }

  return (
    <div className={styles.view}>
      <video ref={video} className={styles.picture} muted playsInline />
      {header && <div className={styles.header}>{header}</div>}
      <div className={styles.area}>
        <ScanFramePainter isMoving={!isPaused && !hasFailed} />
        {isMissing && <p className={styles.missing}>{whyMissing('平台暂不支持')}</p>}
        <button
          type="button"
          className={styles.torch}
          aria-label="手电筒"
          aria-pressed={isTorchOn}
          onClick={() => camera?.hasTorch && setIsTorchOn(!isTorchOn)}
        >
          <img src={isTorchOn ? AppImages.qrFlashlightOpen : AppImages.qrFlashlightClose} alt="" />
        </button>
        <p className={styles.hint}>请将二维码置于方框中</p>
      </div>
      <div className={styles.bottom}>
        <label className={styles.album}>
          <input type="file" accept="image/*" aria-label="从相册选择" onChange={readPhoto} />
          <img src={AppImages.qrImg} alt="" />
        </label>
        <span className={styles.ring}>
          <img src={AppImages.qrQrcode} alt="" />
        </span>
      </div>
    </div>
  )
}

/** Four corners, and a mesh that sweeps up and down between them. */
function ScanFramePainter({ isMoving }: { isMoving: boolean }) {
  return (
    <div className={styles.frame}>
      {isMoving && <div className={styles.band} />}
      <svg viewBox="0 0 319 319" aria-hidden="true">
        <path d="M1 50V12Q1 1 12 1H50M269 1H307Q318 1 318 12V50M318 269V307Q318 318 307 318H269M50 318H12Q1 318 1 307V269" />
      </svg>
    </div>
  )
}

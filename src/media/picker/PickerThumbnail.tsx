import { useThumbnail } from '@/media/useThumbnail'
import { usualSide } from '@/platform/media/makeThumbnail'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './PickerThumbnail.module.css'

interface PickerThumbnailProps {
  asset: AlbumAsset
  /** Its share of the screen's width, if it is larger than in an album: a sharper copy then replaces the small one. */
  share?: number
  showDuration?: boolean
}

/** The thumbnail of a library photo, which fills its parent. Without a spinner: dozens of them would make the album stutter. */
export function PickerThumbnail({ asset, share = 0, showDuration = false }: PickerThumbnailProps) {
  const small = useThumbnail(asset)
  const side = Math.ceil(ScreenMetrics.physicalWidth * share)
  const sharp = useThumbnail(side > usualSide ? asset : undefined, side)
  const address = sharp ?? small
  return (
    <span className={styles.thumbnail}>
      {address && <img src={address} alt="" decoding="sync" draggable={false} />}
      {showDuration && asset.kind === 'video' && <DurationBadge seconds={asset.duration} />}
    </span>
  )
}

function DurationBadge({ seconds }: { seconds: number }) {
  const whole = Math.floor(seconds)
  const parts = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60]
  return (
    <span className={styles.duration}>
      {parts.map((part, place) => (place > 0 ? String(part).padStart(2, '0') : part)).join(':')}
    </span>
  )
}

/*
 * Shows a video clip as a tile with a still picture and a play sign, and with a delete button if
 * `onDelete` is given. The hook below takes the picture from the cache or makes it from the video,
 * and holds an object address for it as long as the tile needs it.
 */
import { useEffect, useState } from 'react'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { PlaySign } from '@/media/picker/PlaySign'
import type { VideoInfo } from '@/models/VideoInfo'
import { serverBaseUrl } from '@/net/ServerConfig'
import { videoThumbnail } from '@/platform/media/videoCodec'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { ImageDataCache } from '@/storage/ImageDataCache'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './VideoHighlightTile.module.css'

interface VideoHighlightTileProps {
  clip: VideoInfo
  onDelete?: (clip: VideoInfo) => void
}

/** A delivered clip, shown by a frame of it. A tap plays it. */
export function VideoHighlightTile({ clip, onDelete }: VideoHighlightTileProps) {
  const address = useVideoThumbnail(clip.vcr_url ?? '')
  return (
    <div className={styles.tile}>
      <DebouncedTapArea
        className={styles.picture}
        aria-label="播放视频花絮"
        onTap={() => openPicturePreview(clip, 0, { showIndex: false })}
      >
        {address && <img src={address} alt="" />}
        <PlaySign size={40} />
      </DebouncedTapArea>
      {onDelete && (
        <DebouncedTapArea className={styles.delete} aria-label="删除视频花絮" onTap={() => onDelete(clip)}>
          <img src={AppImages.delete} alt="" />
        </DebouncedTapArea>
      )}
    </div>
  )
}

/** The thumbnail's size in pixels: enough for the full width of a high-resolution screen. */
const side = 600

/**
 * Returns undefined until a picture is ready, and the tile then shows just the play sign.
 */
function useVideoThumbnail(path: string) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    // Both variables belong to one run of the effect, so a late result for an old path cannot
    // touch the picture of a new one.
    let shown: Blob | undefined
    let isWanted = true
    const load = async () => {
      const thumbnail = ImageDataCache.get({ id: path }, side) ?? (await videoThumbnail(serverBaseUrl(path), side))
      ImageDataCache.put({ id: path }, side, thumbnail)
      // A picture that comes too late stays in the cache for next time, but no address is held for
      // it, as the cleanup has already run.
      if (!isWanted) return
      shown = thumbnail
      setAddress(holdAddress(thumbnail))
    }
    // A failure shows the error picture, unless the tile has gone or its path has changed.
    load().catch(() => isWanted && setAddress(AppImages.loadError))
    return () => {
      isWanted = false
      releaseAddress(shown)
    }
  }, [path])
  return address
}

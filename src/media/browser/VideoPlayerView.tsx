import { type CSSProperties, useEffect, useState } from 'react'
import { VideoInfo } from '@/models/VideoInfo'
import { serverBaseUrl } from '@/net/ServerConfig'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'
import { networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import { useViewedPicture } from './useViewedPicture'
import styles from './VideoPlayerView.module.css'
import { VideoPlayOverlay } from './VideoPlayOverlay'
import { ViewerFailure } from './ViewerFailure'

/** A clip of the server as its record or by its path, one of the library, or a file. */
export type VideoSource = VideoInfo | string | AlbumAsset | Blob

interface VideoPlayerViewProps {
  source: VideoSource
  /** The video pauses when this becomes false. */
  isShown?: boolean
}

/** One video in its own proportions, started by a tap. */
export function VideoPlayerView({ source, isShown }: VideoPlayerViewProps) {
  if (source instanceof VideoInfo) {
    const { vcr_url = '', cover_img = '', width, height } = source
    const poster = cover_img && networkImageAddress(cover_img, QVImageType.none)
    const proportions = Number(width) / Number(height)
    return <Player address={serverBaseUrl(vcr_url)} {...{ poster, proportions, isShown }} />
  }
  if (typeof source === 'string') return <Player address={serverBaseUrl(source)} isShown={isShown} />
  return <FilePlayer file={source} isShown={isShown} />
}

function FilePlayer({ file, isShown }: { file: AlbumAsset | Blob; isShown: boolean | undefined }) {
  const { address, hasFailed, retry } = useViewedPicture(file)
  if (hasFailed) return <ViewerFailure onRetry={retry} />
  return address && <Player address={address} isShown={isShown} />
}

interface PlayerProps {
  address: string
  poster?: string
  /** Width against height, until the video tells its own. */
  proportions?: number
  isShown: boolean | undefined
}

function Player({ address, poster, proportions, isShown = true }: PlayerProps) {
  const [video, setVideo] = useState<HTMLVideoElement | null>(null)
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading')
  const [ownRatio, setOwnRatio] = useState(0)
  const isSeen = useIsOnTop() && isShown
  useEffect(() => {
    if (!isSeen) video?.pause()
  }, [isSeen, video])

  const retry = () => {
    setState('loading')
    video?.load()
  }
  const ratio = ownRatio || proportions || 16 / 9
  return (
    <div className={styles.frame}>
      <div className={styles.box} style={{ '--ratio': ratio } as CSSProperties}>
        {/* biome-ignore lint/a11y/useMediaCaption: people's own clips have none */}
        <video
          ref={setVideo}
          // Without a time in the address, an iPhone shows no first frame.
          src={`${address}#t=0.001`}
          poster={poster}
          preload="metadata"
          playsInline
          // WebKit may report the size after `loadedmetadata`.
          onResize={({ currentTarget: { videoWidth, videoHeight } }) =>
            videoHeight && setOwnRatio(videoWidth / videoHeight)
          }
          onLoadedMetadata={() => setState('ready')}
          onError={() => setState('failed')}
        />
        {state === 'loading' && <SmallSpinner />}
        {state === 'ready' && video && <VideoPlayOverlay video={video} />}
      </div>
      {state === 'failed' && <ViewerFailure onRetry={retry} />}
    </div>
  )
}

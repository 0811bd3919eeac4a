import { useEffect, useEffectEvent } from 'react'
import { serverBaseUrl } from '@/net/ServerConfig'
import { parseUrl } from '@/platform/parseUrl'
import { rem } from '@/ui/rem'
import styles from './NetworkImageView.module.css'
import { PictureError, PicturePlaceholder, type StandIn } from './PictureStandIns'
import { usePictureLayers } from './usePictureLayers'

/** What a picture is for. */
export enum QVImageType {
  head_circle,
  head_circle_100,
  head_circle_200,
  head_rectangle,
  nomal_circle,
  nomal_circle_200,
  nomal_512,
  nomal_200,
  nomal_rectangle,
  photo_wall_400,
  camerist_top_circle,
  camerist_top_nomal,
  full,
  nomal,
  none,
}

interface Kind {
  /** The size of the copy to ask for: it covers a square of this side, or this many times the view's own size. */
  side?: number
  scale?: number
  shape?: 'circle' | 'round' | 'slightlyRound'
  standIn?: StandIn
}

const kinds: Record<QVImageType, Kind> = {
  [QVImageType.head_circle]: { side: 60, shape: 'circle', standIn: 'head' },
  [QVImageType.head_circle_100]: { side: 100, shape: 'circle', standIn: 'head' },
  [QVImageType.head_circle_200]: { side: 200, shape: 'circle', standIn: 'head' },
  [QVImageType.head_rectangle]: { scale: 1, shape: 'slightlyRound', standIn: 'head' },
  [QVImageType.nomal_circle]: { scale: 1, shape: 'circle', standIn: 'circle' },
  [QVImageType.nomal_circle_200]: { side: 200, shape: 'circle', standIn: 'circle' },
  [QVImageType.nomal_512]: { side: 512 },
  [QVImageType.nomal_200]: { side: 200 },
  [QVImageType.nomal_rectangle]: { scale: 2, shape: 'round', standIn: 'picture' },
  [QVImageType.photo_wall_400]: { side: 400 },
  [QVImageType.camerist_top_circle]: { side: 200, shape: 'circle', standIn: 'plain' },
  [QVImageType.camerist_top_nomal]: { side: 200, standIn: 'plain' },
  [QVImageType.full]: { scale: 1, standIn: 'picture' },
  [QVImageType.nomal]: { scale: 2 },
  [QVImageType.none]: {},
}

/**
 * The URL of a picture, in the size that its view needs. A complete one stays as it is, unless it leads to this server: then
 * it may only name a file (see `isFilePath`).
 */
export function networkImageAddress(address: string, type: QVImageType, width = 0, height = width): string {
  if (!address) return address
  if (/^https?:/i.test(address)) {
    const { origin, href } = parseUrl(address, window.location.href) ?? {}
    return href && origin === window.location.origin ? serverBaseUrl(href.slice(origin.length + 1)) : address
  }
  const { side, scale = 0 } = kinds[type]
  const [w, h] = side ? [side, side] : [Math.ceil((width || height) * scale), Math.ceil(height * scale)]
  return serverBaseUrl(w && h ? `${address}_${w}x${h}` : address)
}

interface NetworkImageViewProps {
  /** A path from the server, or a complete URL. */
  address: string | undefined
  imageType?: QVImageType
  /** In px of the design. One of them serves for both; without any, the picture fills what it stands in. */
  width?: number
  height?: number
  fit?: 'cover' | 'contain' | 'fill'
  borderRadius?: number
  /** What it shows, where no text beside it says so. */
  alt?: string
  /** Called once the picture is shown or has failed. */
  onSettled?: () => void
}

/** A picture from the server, with a placeholder while it loads and a stand-in or a retry button when it has failed. */
export function NetworkImageView(props: NetworkImageViewProps) {
  const { address = '', imageType = QVImageType.nomal_rectangle, fit = 'cover', borderRadius, alt = '' } = props
  const { width = props.height, height = width } = props
  const { shape, standIn } = kinds[imageType]
  const { layers, drop, fail, retry } = usePictureLayers(networkImageAddress(address, imageType, width, height))
  const top = layers.at(-1)
  const isSettled = top !== undefined && (top.picture !== undefined || top.hasFailed === true)
  const settle = useEffectEvent(() => props.onSettled?.())
  useEffect(() => {
    if (isSettled) settle()
  }, [isSettled])

  const isHead = standIn === 'head'
  const size = isHead ? [width ?? 30, width ?? 30] : [width, height]
  const [boxWidth, boxHeight] = size.map((length) => length && rem(length))
  return (
    <span
      className={`${styles.box} ${shape ? styles[shape] : ''}`}
      style={{ width: boxWidth, height: boxHeight, borderRadius: borderRadius && rem(borderRadius) }}
    >
      {layers.map((layer) => (
        <span
          key={layer.key}
          className={styles.layer}
          data-gone={layer !== top || undefined}
          onAnimationEnd={({ target, currentTarget }) => {
            if (layer !== top && target === currentTarget) drop(layer)
          }}
        >
          {layer.picture ? (
            <img src={layer.picture} alt={alt} style={{ objectFit: fit }} onError={() => layer === top && fail()} />
          ) : layer.hasFailed ? (
            <PictureError of={standIn ?? (address ? undefined : 'picture')} onRetry={retry} />
          ) : (
            <PicturePlaceholder of={standIn} />
          )}
        </span>
      ))}
    </span>
  )
}

import { useEffect, useRef } from 'react'
import { VList } from 'virtua'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { PickerThumbnail } from './PickerThumbnail'
import styles from './PreviewStrip.module.css'

interface PreviewStripProps {
  assets: readonly AlbumAsset[]
  /** The picture that is shown large, above the strip. */
  shown: AlbumAsset
  isChosen: (asset: AlbumAsset) => boolean
  onTap: (asset: AlbumAsset) => void
}

/** The selected pictures side by side. Unchecked ones are faded. */
export function PreviewStrip({ assets, shown, isChosen, onTap }: PreviewStripProps) {
  const strip = useRef<HTMLDivElement>(null)
  const side = ScreenMetrics.width(80)
  const place = assets.findIndex(({ id }) => id === shown.id)
  useEffect(() => {
    const list = strip.current?.firstElementChild
    // Not by `scrollToIndex` of the list: it does not know its width yet when the page opens, and would scroll too far.
    if (list && place >= 0) list.scrollTo({ left: (place + 0.5) * side - list.clientWidth / 2, behavior: 'smooth' })
  }, [place, side])

  if (assets.length === 0) return null
  return (
    <div ref={strip} className={styles.strip}>
      <VList horizontal itemSize={side} className={styles.list}>
        {assets.map((asset) => (
          <button
            key={asset.id}
            type="button"
            className={styles.item}
            aria-label={asset.title}
            aria-current={asset.id === shown.id}
            data-off={!isChosen(asset) || undefined}
            onClick={() => onTap(asset)}
          >
            <PickerThumbnail asset={asset} />
          </button>
        ))}
      </VList>
    </div>
  )
}

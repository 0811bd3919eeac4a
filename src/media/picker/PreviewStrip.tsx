import { useEffect, useRef } from 'react'
import { VList, type VListHandle } from 'virtua'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { PickerThumbnail } from './PickerThumbnail'
import styles from './PreviewStrip.module.css'

interface PreviewStripProps {
  assets: readonly AlbumAsset[]
  /** The one on the page above. */
  shown: AlbumAsset
  isChosen: (asset: AlbumAsset) => boolean
  onTap: (asset: AlbumAsset) => void
}

/** The chosen pictures side by side. One that was taken off again lies under a white veil. */
export function PreviewStrip({ assets, shown, isChosen, onTap }: PreviewStripProps) {
  const list = useRef<VListHandle>(null)
  const place = assets.findIndex(({ id }) => id === shown.id)
  useEffect(() => {
    if (place >= 0) list.current?.scrollToIndex(place, { align: 'nearest', smooth: true })
  }, [place])

  if (assets.length === 0) return null
  return (
    <div className={styles.strip}>
      <VList ref={list} horizontal itemSize={ScreenMetrics.width(80)} className={styles.list}>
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

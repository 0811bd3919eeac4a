/*
 * Draws one asset with two separate buttons: the picture opens the preview, the mark changes the
 * selection. The selection is shared with the page, and the tile follows it by itself. `memo`
 * helps only while `asset` and `onOpen` stay the same objects, which is why the store reuses known
 * records.
 */
import { memo } from 'react'
import { useSubject } from '@/core/useSubject'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import styles from './AssetTile.module.css'
import type { PickerSelection } from './PickerSelection'
import { PickerThumbnail } from './PickerThumbnail'
import { showLimitDialog } from './showLimitDialog'

interface AssetTileProps {
  asset: AlbumAsset
  selection: PickerSelection
  onOpen: (asset: AlbumAsset) => void
}

/** A picture of the album with its number in the selection. */
export const AssetTile = memo(function AssetTile({ asset, selection, onOpen }: AssetTileProps) {
  // 0 means not selected; the mark then stays blank.
  const number = useSubject(selection, () => selection.numberOf(asset))
  const toggle = () => {
    // `select` returns false when it does not take the asset, and the user is told the limit.
    // Deselecting has no such check.
    if (number > 0) selection.deselect(asset)
    else if (!selection.select(asset)) showLimitDialog(selection.limit)
  }
  return (
    <div className={styles.tile} data-selected={number > 0 || undefined}>
      <button type="button" className={styles.picture} aria-label={`预览 ${asset.title}`} onClick={() => onOpen(asset)}>
        <PickerThumbnail asset={asset} showDuration />
      </button>
      <button
        type="button"
        className={styles.mark}
        aria-label={`选择 ${asset.title}`}
        aria-pressed={number > 0}
        onClick={toggle}
      >
        <span>{number || ''}</span>
      </button>
    </div>
  )
})

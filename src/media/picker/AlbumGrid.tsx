/*
 * Lays out one album as a grid in which the source tiles come first and the assets follow. Cell
 * indexes therefore run ahead of asset indexes by the number of source tiles, and both drawing and
 * loading subtract it. Scrolling asks the store for more, and the longer list comes back through
 * `album`.
 */
import { useCallback } from 'react'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AlbumGrid.module.css'
import type { OpenAlbum } from './AlbumStore'
import { AssetTile } from './AssetTile'
import type { PickerScope } from './PickerOptions'
import { SquareGrid } from './SquareGrid'

interface AlbumGridProps extends PickerScope {
  album: OpenAlbum
  /** Missing where only clips can be picked: the app's camera takes photos only. */
  onCamera?: () => void
  onPhoneAlbum: () => void
  onPreview: (asset: AlbumAsset) => void
}

/** The pictures of an album, behind the tiles that open the camera and the phone's album. */
export function AlbumGrid({ album, albums, selection, onCamera, onPhoneAlbum, onPreview }: AlbumGridProps) {
  const { current, assets } = album
  const sources = [
    onCamera && { title: '拍照', icon: AppImages.chatIcDetailsCamera, onTap: onCamera },
    { title: '手机相册', icon: AppImages.chatIcDetailsPhoto, onTap: onPhoneAlbum },
  ].filter((source) => source !== undefined)
  // 2 with the camera, 1 without. With 2, cell 0 is the camera, cell 1 the phone's album, and cell
  // 5 shows `assets[3]`.
  const before = sources.length

  const buildCell = (index: number) => {
    const source = sources[index]
    if (source) {
      return (
        <DebouncedTapArea key={source.title} className={styles.source} onTap={source.onTap}>
          <img src={source.icon} alt="" />
          {source.title}
        </DebouncedTapArea>
      )
    }
    // The grid is as long as the whole album, so cells beyond the loaded part have no asset yet
    // and get a blank tile.
    const asset = assets[index - before]
    if (!asset) return <div key={`unread ${index}`} className={styles.unread} />
    return <AssetTile key={asset.id} asset={asset} selection={selection} onOpen={onPreview} />
  }
  // A source tile gives a negative place, for which the store loads nothing. A failed load is
  // ignored: the cells stay blank until a later call succeeds.
  const loadOn = useCallback((index: number) => void albums.loadUpTo(index - before).catch(() => {}), [albums, before])

  // The key builds a new scroller for each album, so another album starts at its top. The larger
  // of the two lengths counts because the store reads the albums before the assets, and a photo
  // may be added in between.
  return (
    <>
      <div key={current.name} className={styles.scroller}>
        <SquareGrid
          count={before + Math.max(current.count, assets.length)}
          columns={4}
          gap={1}
          buildCell={buildCell}
          onReach={loadOn}
        />
      </div>
      {current.count === 0 && (
        <p className={styles.empty}>{albums.limits.kind === 'video' ? '暂无视频' : '暂无图片'}</p>
      )}
    </>
  )
}

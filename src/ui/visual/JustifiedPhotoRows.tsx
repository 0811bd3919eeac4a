import type { RefObject } from 'react'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from './DebouncedTapArea'
import styles from './JustifiedPhotoRows.module.css'
import { ListLayout, recordKey } from './ListLayout'
import { NetworkImageView, QVImageType } from './NetworkImageView'
import { photoGap, photoRows, type SizedPhoto } from './photoRows'

interface Photo extends SizedPhoto {
  img_url?: string
}

interface JustifiedPhotoRowsProps {
  photos: readonly Photo[]
  /** The element that scrolls: only photos near the screen are in the page. */
  scroller: RefObject<HTMLElement | null>
  /** With the photo's place in the whole list. */
  onTap: (index: number) => void
  imageType?: QVImageType
  /** In px of the design. */
  width?: number
  /** How many squares fit into the highest row: a larger one gives more and smaller photos. */
  threshold?: number
}

/** Photos side by side, uncut, in rows that end in one line. */
export function JustifiedPhotoRows({
  photos,
  scroller,
  onTap,
  imageType = QVImageType.nomal,
  width = 343,
  threshold = 1,
}: JustifiedPhotoRowsProps) {
  return (
    <ListLayout
      items={photoRows(photos, { width, threshold })}
      scroller={scroller}
      keyOf={({ tiles }) => recordKey(tiles[0]?.photo)}
      buildItem={({ height, tiles }) => (
        <div className={styles.row} style={{ width: rem(width - 2 * photoGap) }}>
          {tiles.map((tile) => (
            <DebouncedTapArea
              key={recordKey(tile.photo)}
              aria-label={`第${tile.index + 1}张照片`}
              onTap={() => onTap(tile.index)}
            >
              <NetworkImageView
                address={tile.photo.img_url}
                imageType={imageType}
                width={tile.width}
                height={height}
                fit="fill"
              />
            </DebouncedTapArea>
          ))}
        </div>
      )}
    />
  )
}

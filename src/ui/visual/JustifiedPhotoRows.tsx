import type { RefObject } from 'react'
import { rem } from '@/ui/rem'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { DebouncedTapArea } from './DebouncedTapArea'
import styles from './JustifiedPhotoRows.module.css'
import { ListLayout, recordKey } from './ListLayout'
import { NetworkImageView, QVImageType } from './NetworkImageView'
import { type PhotoRow, photoGap, photoRows, type SizedPhoto } from './photoRows'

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
  /** Another page of photos will load when the end is near. */
  mayGrow?: boolean
  /** In px of the design. */
  width?: number
  /** How many squares fit into the highest row: a larger one gives more and smaller photos. */
  threshold?: number
}

/**
 * Leaves out a last row that is not full yet: the next page would add photos to it and shrink those that are there. Only where
 * more than a screen of full rows stands above it, so that the user does not see it missing.
 */
function withoutOpenEnd<Photo>(rows: PhotoRow<Photo>[]): PhotoRow<Photo>[] {
  const full = rows.filter(({ isFull }) => isFull)
  const height = full.reduce((sum, row) => sum + row.height, 0)
  return ScreenMetrics.width(height) > ScreenMetrics.screenHeight ? full : rows
}

/** Photos side by side, uncut, in rows that end in one line. */
export function JustifiedPhotoRows({
  photos,
  scroller,
  onTap,
  imageType = QVImageType.nomal,
  mayGrow = false,
  width = 343,
  threshold = 1,
}: JustifiedPhotoRowsProps) {
  const rows = photoRows(photos, { width, threshold })
  return (
    <ListLayout
      items={mayGrow ? withoutOpenEnd(rows) : rows}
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

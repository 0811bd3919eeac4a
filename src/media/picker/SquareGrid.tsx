import { type ReactNode, useEffect, useState } from 'react'
import { useScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './SquareGrid.module.css'

const columns = 4
/** Real pixels. */
const gap = 1
/** Rows kept ready above and below the screen. */
const spareRows = 2

interface SquareGridProps {
  /** Of all cells, also of those that are not loaded. */
  count: number
  /** Draws a cell, with a key. */
  buildCell: (index: number) => ReactNode
  /** Tells up to which cell something is shown. */
  onReach: (index: number) => void
}

/**
 * Thousands of square cells, of which only those near the screen are in the page. They need no measuring, so the whole
 * height is known at once. All are children of one grid: a new photo at the top moves the others and draws none anew.
 */
export function SquareGrid({ count, buildCell, onReach }: SquareGridProps) {
  const { screenWidth, screenHeight } = useScreenMetrics()
  const [topRow, setTopRow] = useState(0)
  const rowHeight = (screenWidth + gap) / columns
  const firstRow = Math.max(0, topRow - spareRows)
  const first = firstRow * columns
  const end = Math.min(count, (topRow + Math.ceil(screenHeight / rowHeight) + spareRows) * columns)

  useEffect(() => onReach(end - 1), [onReach, end])

  return (
    <div
      className={styles.scroller}
      onScroll={({ currentTarget }) => setTopRow(Math.max(0, Math.floor(currentTarget.scrollTop / rowHeight)))}
    >
      <div
        className={styles.grid}
        style={{
          gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
          gap,
          height: Math.ceil(count / columns) * rowHeight,
          paddingTop: firstRow * rowHeight,
        }}
      >
        {Array.from({ length: Math.max(0, end - first) }, (_, place) => buildCell(first + place))}
      </div>
    </div>
  )
}

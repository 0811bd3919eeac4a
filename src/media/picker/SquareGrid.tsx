import { type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './SquareGrid.module.css'

/** Rows kept ready above and below the screen. */
const spareRows = 2

interface SquareGridProps {
  /** Of all cells, also of those that are not loaded. */
  count: number
  columns: number
  /** Between the cells, in px of the design. */
  gap: number
  /** Draws a cell, with a key. */
  buildCell: (index: number) => ReactNode
  /** Called with the last cell that is drawn. */
  onReach?: (index: number) => void
}

/**
 * A virtual grid of thousands of square cells: only those near the screen are in the page, whichever element scrolls. Squares
 * need no measuring, so the whole height is known at once. All are children of one CSS grid: a new photo at the top moves
 * the others without redrawing them.
 */
export function SquareGrid({ count, columns, gap, buildCell, onReach }: SquareGridProps) {
  const ref = useRef<HTMLDivElement>(null)
  const metrics = useScreenMetrics()
  const space = Math.max(1, Math.round(metrics.width(gap)))
  const [width, setWidth] = useState(0)
  const rowHeight = width && (width + space) / columns
  /** The row at the top of the screen; negative if the grid begins further down. */
  const [topRow, setTopRow] = useState(0)

  const measure = useCallback(() => {
    const grid = ref.current as HTMLElement
    const box = grid.getBoundingClientRect()
    // A hidden grid has no size.
    if (box.width === 0) return
    // Measured from the top of the page: that may still be sliding in, and no event tells the grid when it has arrived.
    const pageTop = grid.closest('[data-route]')?.getBoundingClientRect().top ?? 0
    setWidth(box.width)
    setTopRow(Math.floor(((pageTop - box.top) * columns) / (box.width + space)))
  }, [columns, space])
  // After each render: content above the grid may have changed its height.
  useLayoutEffect(measure)
  useEffect(() => {
    const options = { capture: true, passive: true }
    window.addEventListener('scroll', measure, options)
    return () => window.removeEventListener('scroll', measure, options)
  }, [measure])

  const rows = Math.ceil(count / columns)
  const firstRow = Math.max(0, Math.min(topRow, rows) - spareRows)
  const lastRow = rowHeight && topRow + Math.ceil(metrics.screenHeight / rowHeight) + spareRows
  const [first, end] = [firstRow * columns, Math.max(0, Math.min(count, lastRow * columns))]
  useEffect(() => {
    if (end > 0) onReach?.(end - 1)
  }, [onReach, end])

  return (
    <div
      ref={ref}
      className={styles.grid}
      style={{
        gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
        gap: space,
        height: Math.max(0, rows * rowHeight - space),
        paddingTop: firstRow * rowHeight,
      }}
    >
      {Array.from({ length: Math.max(0, end - first) }, (_, place) => buildCell(first + place))}
    </div>
  )
}

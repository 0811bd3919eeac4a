import { rem } from '@/ui/rem'
import { type LayoutProps, ListLayout, recordKey } from './ListLayout'

/** Sizes in px of the design. */
export interface GridDelegate {
  columns?: number
  rowGap?: number
  columnGap?: number
  /** Width by height of a cell. */
  ratio?: number
}

/** Cells of one size, in rows. */
export function GridLayout<Item>(props: LayoutProps<Item> & GridDelegate) {
  const { items, buildItem, scroller, keyOf = recordKey, ...delegate } = props
  const { columns = 2, rowGap = 10, columnGap = 10, ratio = 0.5 } = delegate
  const rows = Array.from({ length: Math.ceil(items.length / columns) }, (_, row) =>
    items.slice(row * columns, (row + 1) * columns),
  )
  const look = {
    display: 'grid',
    gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
    columnGap: rem(columnGap),
  }
  return (
    <ListLayout
      items={rows}
      scroller={scroller}
      keyOf={([first]) => keyOf(first as Item)}
      buildItem={(row, place) => (
        <div style={{ ...look, paddingTop: place > 0 ? rem(rowGap) : 0 }}>
          {row.map((item, column) => (
            <div key={keyOf(item)} style={{ aspectRatio: ratio, minHeight: 0 }}>
              {buildItem(item, place * columns + column)}
            </div>
          ))}
        </div>
      )}
    />
  )
}

import { type CSSProperties, type ReactNode, useLayoutEffect, useMemo, useReducer, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import {
  ACTION_ITEMS_LENGTH_CHANGE,
  ACTION_START_OFFSET_CHANGE,
  createContainerDriver,
  createMasonryLayout,
  createVirtualStore,
  type Driver,
  UPDATE_VIRTUAL_STATE,
} from 'virtua/unstable_core'
import { drawOnce, type LayoutProps, recordKey } from './ListLayout'
import { useStartMargin } from './useStartMargin'
import styles from './WaterfallLayout.module.css'

const lanes = 3

/**
 * A virtual masonry layout: three columns, and the next entry goes into the shortest. Virtua's own component for this cannot use
 * the scroller of a page, so this one is built from Virtua's core functions.
 */
export function WaterfallLayout<Item>({ items, buildItem, scroller }: LayoutProps<Item>) {
  const { ref, startMargin } = useStartMargin(scroller)
  const [{ layout, store, driver }] = useState(() => {
    const layout = createMasonryLayout(items.length, lanes)
    const store = createVirtualStore(layout)
    return { layout, store, driver: createContainerDriver(store, layout, false) }
  })
  store.$update(ACTION_ITEMS_LENGTH_CHANGE, items.length)
  store.$update(ACTION_START_OFFSET_CHANGE, startMargin)
  const [version, redraw] = useReducer(store.$getStateVersion, undefined, store.$getStateVersion)

  useLayoutEffect(() => {
    store.$subscribe(UPDATE_VIRTUAL_STATE, (isUrgent?: boolean) => (isUrgent ? flushSync(redraw) : redraw()))
    queueMicrotask(() => {
      if (ref.current && scroller.current) driver.$observe(ref.current, scroller.current)
    })
    return () => {
      store.$dispose()
      driver.$dispose()
    }
  }, [store, driver, ref, scroller])
  // biome-ignore lint/correctness/useExhaustiveDependencies: corrects the scroll position after each change of the store
  useLayoutEffect(() => driver.$effect(), [driver, version])

  // biome-ignore lint/correctness/useExhaustiveDependencies: records change in place, and each new state brings a new list
  const draw = useMemo(() => drawOnce(buildItem), [items, buildItem])
  const [first, last] = store.$getRange()
  const shown = items.slice(first, last + 1).map((item, place) => {
    const index = first + place
    const look = {
      '--lane': layout.$getItemLane(index),
      top: store.$getItemOffset(index),
      visibility: layout.$isSizeEqual(index) ? 'hidden' : undefined,
    } as CSSProperties
    return (
      <Cell key={recordKey(item)} observe={driver.$observeItem} index={index} look={look}>
        {draw(item, index)}
      </Cell>
    )
  })
  return (
    <div ref={ref} className={styles.waterfall} style={{ height: store.$getTotalSize() }}>
      {shown}
    </div>
  )
}

interface CellProps {
  observe: Driver['$observeItem']
  index: number
  look: CSSProperties
  children: ReactNode
}

function Cell({ observe, index, look, children }: CellProps) {
  const ref = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => (ref.current ? observe(ref.current, index) : undefined), [observe, index])
  return (
    <div ref={ref} className={styles.cell} style={look}>
      {children}
    </div>
  )
}

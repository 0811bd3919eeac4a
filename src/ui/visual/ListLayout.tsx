import { Fragment, type Key, type ReactNode, type RefObject } from 'react'
import { Virtualizer } from 'virtua'
import { useStartMargin } from './useStartMargin'

export interface LayoutProps<Item> {
  items: Item[]
  buildItem: (item: Item, index: number) => ReactNode
  scroller: RefObject<HTMLElement | null>
  keyOf?: (item: Item) => Key
}

/** A virtual list: only the entries near the screen are in the DOM. */
export function ListLayout<Item>({ items, buildItem, scroller, keyOf = recordKey }: LayoutProps<Item>) {
  const { ref, startMargin } = useStartMargin(scroller)
  return (
    <div ref={ref}>
      <Virtualizer data={items} scrollRef={scroller} startMargin={startMargin}>
        {drawOnce((item, index) => (
          <Fragment key={keyOf(item)}>{buildItem(item, index)}</Fragment>
        ))}
      </Virtualizer>
    </div>
  )
}

/**
 * Caches the views of a list's entries: while the user scrolls, the virtualizer asks for the same ones again. A new state of
 * the list needs a new cache.
 */
export function drawOnce<Item, View extends ReactNode>(draw: (item: Item, index: number) => View) {
  const drawn = new Map<number, View>()
  return (item: Item, index: number) => {
    const view = drawn.get(index) ?? draw(item, index)
    drawn.set(index, view)
    return view
  }
}

const keys = new WeakMap<object, number>()
let lastKey = 0

/** The React key of a record's row: the state of a row must not pass to another record that takes its place. */
export function recordKey(item: unknown): Key {
  if (typeof item !== 'object' || item === null) return String(item)
  const key = keys.get(item) ?? ++lastKey
  keys.set(item, key)
  return key
}

import { useDrag } from '@use-gesture/react'
import type { RefObject } from 'react'
import type { TabController } from './TabController'

/** At the left edge a swipe closes the page. In CSS pixels, as in useEdgeSwipe. */
const edgeWidth = 20

/** Whether something under the finger, up to the frame, can still scroll that way itself. */
function scrollsInside(target: EventTarget | null, frame: Element, way: number): boolean {
  for (let element = target as Element | null; element && element !== frame; element = element.parentElement) {
    const room = way > 0 ? element.scrollLeft : element.scrollWidth - element.clientWidth - element.scrollLeft
    if (room > 1 && /auto|scroll/.test(getComputedStyle(element).overflowX)) return true
  }
  return false
}

/** Lets a finger pull the pages in a frame to the side. What lies inside, a strip or other tabs, comes first. */
export function useTabSwipe(frame: RefObject<HTMLElement | null>, tabs: TabController, count: number) {
  /** The position of the pages, also in the middle of a transition. */
  const startOf = (element: HTMLElement) => {
    const { index } = tabs.state
    const page = element.querySelector(':scope > :not([inert])')?.getBoundingClientRect()
    return page ? index - (page.left - element.getBoundingClientRect().left) / page.width : index
  }

  useDrag(
    ({ event, initial, movement: [way], swipe: [side], last, memo, cancel }) => {
      const element = frame.current
      if (!element) return
      const { index } = tabs.state
      if (memo === undefined) {
        if (last) return
        const isAtEdge = way > 0 && initial[0] - element.getBoundingClientRect().left < edgeWidth
        const hasNext = way > 0 ? index > 0 : index < count - 1
        if (event.defaultPrevented || isAtEdge || !hasNext || scrollsInside(event.target, element, way)) {
          cancel()
          return
        }
      }
      if (event.cancelable) event.preventDefault()
      const start: number = memo ?? startOf(element)
      const position = start - way / element.clientWidth
      const within = (next: number) => Math.min(Math.max(next, index - 1, 0), index + 1, count - 1)
      if (last) tabs.select(within(side ? index - side : Math.round(position)))
      else tabs.hold(within(position))
      return start
    },
    {
      target: frame,
      axis: 'x',
      threshold: 5,
      pointer: { touch: true },
      eventOptions: { passive: false },
      swipe: { distance: 20, velocity: 0.3, duration: 600 },
    },
  )
}

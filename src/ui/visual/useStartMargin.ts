import { type RefObject, useEffect, useRef, useState } from 'react'
import { BehaviorSubject } from 'rxjs'
import { useSubject } from '@/core/useSubject'

/** What stands above an element in its scroller. */
function* allAbove(element: Element, scroller: Element) {
  for (let inner: Element | null = element; inner && inner !== scroller; inner = inner.parentElement) {
    for (let other = inner.previousElementSibling; other; other = other.previousElementSibling) yield other
  }
}

/** How far below the top of the scroller's content an element begins. Follows what grows or goes above it. */
export function useStartMargin(scroller: RefObject<HTMLElement | null>) {
  const ref = useRef<HTMLDivElement>(null)
  const [startMargin] = useState(() => new BehaviorSubject(0))

  useEffect(() => {
    const [element, frame] = [ref.current, scroller.current]
    if (!element || !frame) return
    const measure = () => {
      // A hidden element has no position.
      if (!element.offsetParent) return
      const distance = element.getBoundingClientRect().top - frame.getBoundingClientRect().top
      startMargin.next(Math.round(distance + frame.scrollTop))
    }
    measure()
    const observer = new ResizeObserver(measure)
    for (const other of allAbove(element, frame)) observer.observe(other)
    // In the capture phase, so before the virtual list handles the event, and as a subject, so that React renders both
    // together. Otherwise the list would draw the rows of another position, and jump by their heights.
    frame.addEventListener('scroll', measure, { passive: true, capture: true })
    return () => {
      observer.disconnect()
      frame.removeEventListener('scroll', measure, { capture: true })
    }
  }, [scroller, startMargin])

  return { ref, startMargin: useSubject(startMargin, (margin) => margin) }
}

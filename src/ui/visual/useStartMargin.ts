import { type RefObject, useEffect, useRef, useState } from 'react'

/** What stands above an element in its scroller. */
function* allAbove(element: Element, scroller: Element) {
  for (let inner: Element | null = element; inner && inner !== scroller; inner = inner.parentElement) {
    for (let other = inner.previousElementSibling; other; other = other.previousElementSibling) yield other
  }
}

/** How far below the top of the scroller's content an element begins. Follows what grows or goes above it. */
export function useStartMargin(scroller: RefObject<HTMLElement | null>) {
  const ref = useRef<HTMLDivElement>(null)
  const [startMargin, setStartMargin] = useState(0)

  useEffect(() => {
    const [element, frame] = [ref.current, scroller.current]
    if (!element || !frame) return
    const measure = () => {
      // Hidden, it has no place.
      if (!element.offsetParent) return
      const distance = element.getBoundingClientRect().top - frame.getBoundingClientRect().top
      setStartMargin(Math.round(distance + frame.scrollTop))
    }
    measure()
    const observer = new ResizeObserver(measure)
    for (const other of allAbove(element, frame)) observer.observe(other)
    frame.addEventListener('scroll', measure, { passive: true })
    return () => {
      observer.disconnect()
      frame.removeEventListener('scroll', measure)
    }
  }, [scroller])

  return { ref, startMargin }
}

import { type RefObject, useEffect } from 'react'

type ElementRef = RefObject<HTMLElement | null>

/** Marks a sticky row with `data-docked` while it stands at the top of its scroller, or close to it. */
export function useDocking(row: ElementRef, scroller: ElementRef) {
  useEffect(() => {
    const [element, frame] = [row.current, scroller.current]
    if (!element || !frame) return
    const follow = () => {
      const distance = element.getBoundingClientRect().top - frame.getBoundingClientRect().top
      element.toggleAttribute('data-docked', distance < 1.5 * element.offsetHeight)
    }
    follow()
    frame.addEventListener('scroll', follow, { passive: true })
    return () => frame.removeEventListener('scroll', follow)
  }, [row, scroller])
}

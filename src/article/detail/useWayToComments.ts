import { type RefObject, useEffect } from 'react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'

type ElementRef = RefObject<HTMLElement | null>

/** In milliseconds: time to see which article it is. */
const pause = 2000

/** Scrolls to the comments if the user has tapped their number on the card, unless the user has begun to scroll. */
export function useWayToComments(isWanted: boolean, place: ElementRef, scroller: ElementRef) {
  useEffect(() => {
    if (!isWanted) return
    const timer = setTimeout(() => {
      const [target, frame] = [place.current, scroller.current]
      if (!target || !frame || frame.scrollTop > 0) return
      const { screenHeight, topBarHeight } = ScreenMetrics
      const excess = target.getBoundingClientRect().bottom - screenHeight + topBarHeight
      if (excess > 0) frame.scrollTo({ top: excess + ScreenMetrics.width(50), behavior: 'smooth' })
    }, pause)
    return () => clearTimeout(timer)
  }, [isWanted, place, scroller])
}

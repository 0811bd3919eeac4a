import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { PageView } from './pageView'

type ElementRef = RefObject<HTMLElement | null>

/** How many screens of a list lie below the visible part. Undefined while the list itself is out of view, as in another tab. */
export function screensLeft(list: ElementRef, scroller: ElementRef): number | undefined {
  const [inner, frame] = [list.current?.getBoundingClientRect(), scroller.current?.getBoundingClientRect()]
  if (!inner?.width || !frame || inner.right <= frame.left + 1 || inner.left >= frame.right - 1) return undefined
  return (inner.bottom - frame.bottom) / frame.height
}

interface NextPageOptions {
  list: ElementRef
  scroller: ElementRef
  next: PageView['next']
  onLoadMore: (() => Promise<unknown>) | undefined
}

/** Infinite scrolling: loads the next page when less than a screen of the list is left. One at a time, and none after the end. */
export function useNextPage({ list, scroller, next, onLoadMore }: NextPageOptions) {
  const [isLoading, setLoading] = useState(false)
  /** True until the answer has been rendered: before that, `next` does not tell yet that it was the end, or a failure. */
  const isBusy = useRef(false)
  /** The list's height before the page was loaded; undefined once it has been compared. */
  const heightBefore = useRef<number>(undefined)

  const loadMore = async () => {
    if (!onLoadMore || isBusy.current) return
    isBusy.current = true
    const height = list.current?.offsetHeight
    setLoading(true)
    await onLoadMore()
    heightBefore.current = height
    setLoading(false)
  }

  const loadNearEnd = useEffectEvent(() => {
    if (next === 'idle' && (screensLeft(list, scroller) ?? 1) < 1) loadMore()
  })

  useEffect(() => {
    const element = scroller.current
    const onScroll = () => loadNearEnd()
    element?.addEventListener('scroll', onScroll, { passive: true })
    return () => element?.removeEventListener('scroll', onScroll)
  }, [scroller])

  useEffect(() => {
    isBusy.current = isLoading
    if (isLoading || heightBefore.current === undefined) return
    const hasGrown = (list.current?.offsetHeight ?? 0) > heightBefore.current
    heightBefore.current = undefined
    // The page may have been short, and a user who is at the end already sends no scroll event. A page without entries ends this.
    if (hasGrown && scroller.current?.scrollTop) loadNearEnd()
  })

  return { isLoading, loadMore }
}

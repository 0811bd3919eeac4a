import { useDrag } from '@use-gesture/react'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { attempt } from '@/core/attempt'
import { rem } from '@/ui/rem'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { RefreshHeaderView, type RefreshPhase } from './RefreshHeaderView'

// All sizes in px of the design.

/** Rubber band: the content comes near this distance but never reaches it, however far the finger goes. */
const furthest = 100
/** Released beyond these distances, it refreshes or loads the next page. */
const enoughForRefresh = furthest * (2 / 3)
const enoughForMore = 24
const refreshingHeight = 60
/** How long 加载失败 is shown, in milliseconds. */
const failedTime = 1000

/** A finger may move this far within a tap, in real pixels. */
const tremble = 6

const resist = (way: number) => furthest * (1 - Math.exp(-way / furthest))

/** 1: the finger pulls down. -1: up. */
type Direction = 1 | -1

const isAtEnd = ({ scrollTop, clientHeight, scrollHeight }: HTMLElement, direction: Direction) =>
  // Scroll positions may be fractions.
  direction === 1 ? scrollTop <= 0 : scrollTop + clientHeight >= scrollHeight - 1

/** After a pull with the mouse, the browser would click on the row under it. */
function ignoreNextClick() {
  const ignore = (event: Event) => event.stopPropagation()
  window.addEventListener('click', ignore, { capture: true })
  setTimeout(() => window.removeEventListener('click', ignore, { capture: true }))
}

interface Pull {
  direction: Direction
  /** Where the finger was when the content could go no further. */
  start: number
}

interface PullAreaProps {
  /** It moves as a whole, so whatever stands above a list comes along. */
  scroller: RefObject<HTMLElement | null>
  /** Asked when a pull begins. */
  isEnabled?: () => boolean
  /** Called when it is pulled down and released. Resolves with false when it failed. */
  onRefresh?: () => Promise<boolean>
  /** Called when it is pulled up and released. */
  onLoadMore?: () => void
  /** Whether letting go would load more now. */
  onArmed?: (isArmed: boolean) => void
}

/** Pull to refresh, and pull up for the next page: lets a finger pull a scroller beyond its ends. Draws what appears above it. */
export function PullArea({ scroller, isEnabled = () => true, onRefresh, onLoadMore, onArmed }: PullAreaProps) {
  const pull = useRef<Pull>(undefined)
  const isRefreshing = useRef(false)
  const [phase, setPhase] = useState<RefreshPhase>('done')
  /** Positive: pulled down. */
  const [offset, setOffset] = useState(0)
  const [isHeld, setHeld] = useState(false)
  /** Where the scroller begins in its frame, in pixels. Unset until the first pull. */
  const [top, setTop] = useState<number>()

  const refresh = async (load: () => Promise<boolean>) => {
    isRefreshing.current = true
    setPhase('refreshing')
    setOffset(refreshingHeight)
    const succeeded = await attempt('PullArea', load)
    if (!succeeded) {
      setPhase('failed')
      await new Promise((resolve) => setTimeout(resolve, failedTime))
    }
    setPhase('done')
    setOffset(0)
    isRefreshing.current = false
  }

  const begin = (y: number, step: number) => {
    const direction = step > 0 ? 1 : -1
    const element = scroller.current
    const action = direction === 1 ? onRefresh : onLoadMore
    if (!element || !action || step === 0 || isRefreshing.current) return
    if (!isAtEnd(element, direction) || !isEnabled()) return
    pull.current = { direction, start: y - step }
    setHeld(true)
    setTop(element.offsetTop)
    if (direction === 1) setPhase('pulled')
  }

  const release = () => {
    pull.current = undefined
    setHeld(false)
    setOffset(0)
    onArmed?.(false)
  }

  useDrag(
    ({ event, last, xy: [, y], delta: [, step] }) => {
      if (!pull.current && !last) begin(y, step)
      if (!pull.current) return
      const { direction, start } = pull.current
      const way = ((y - start) * direction) / ScreenMetrics.width(1)
      const distance = resist(Math.max(way, 0))
      if (last || way <= 0) {
        release()
        ignoreNextClick()
        if (event.type.endsWith('cancel')) return
        if (direction === 1 && distance >= enoughForRefresh && onRefresh) refresh(onRefresh)
        if (direction === -1 && distance >= enoughForMore) onLoadMore?.()
        return
      }
      if (event.cancelable) event.preventDefault()
      setOffset(distance * direction)
      if (direction === -1) onArmed?.(distance >= enoughForMore)
    },
    { target: scroller, axis: 'y', threshold: tremble, pointer: { touch: true }, eventOptions: { passive: false } },
  )

  useEffect(() => {
    // Turns off the browser's own overscroll effect.
    if (scroller.current) scroller.current.style.overscrollBehaviorY = 'none'
  }, [scroller])

  useLayoutEffect(() => {
    const style = scroller.current?.style
    if (!style || top === undefined) return
    style.userSelect = isHeld ? 'none' : ''
    style.transition = isHeld ? '' : 'transform var(--time) var(--ease-in)'
    // No transform at rest: the scroller would become the containing block of its `position: fixed` elements.
    style.transform = offset === 0 ? '' : `translateY(${rem(offset)})`
    return () => {
      style.transform = ''
    }
  }, [scroller, top, offset, isHeld])

  const frame = scroller.current?.parentElement
  if (top === undefined || !frame) return null
  return createPortal(<RefreshHeaderView phase={phase} extent={Math.max(offset, 0)} isHeld={isHeld} top={top} />, frame)
}

import { useDrag } from '@use-gesture/react'
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { rem } from '@/ui/rem'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { ignoreNextClick } from '@/ui/visual/PullArea'
import { RefreshHeaderView, type RefreshPhase } from '@/ui/visual/RefreshHeaderView'
import styles from './PullRefreshIndicator.module.css'

/** The page follows the finger half the way, and no further than this, in px of the design. */
const furthest = 100
/** Letting go from here on refreshes. */
const enough = (furthest * 2) / 3
const settleTime = 150

/** So far a finger may move within a tap, in real pixels. */
const tremble = 6

interface PullRefreshIndicatorProps {
  /** What scrolls in the page. It can be pulled down from its very top only. */
  scroller: RefObject<HTMLElement | null>
  /** The page rests below the spinner until it has ended. */
  onRefresh: () => Promise<unknown>
  children: ReactNode
}

/** Pulls a whole page down, bar and strips included, and loads it anew. */
export function PullRefreshIndicator({ scroller, onRefresh, children }: PullRefreshIndicatorProps) {
  const frame = useRef<HTMLDivElement>(null)
  const [phase, setPhase] = useState<RefreshPhase>('done')
  const [extent, setExtent] = useState(0)
  const [isHeld, setHeld] = useState(false)
  const isRefreshing = useRef(false)
  /** How a gesture begins decides what it is until its end. */
  const isPulled = useRef(false)

  const refresh = async () => {
    isRefreshing.current = true
    setPhase('refreshing')
    setExtent(enough)
    await new Promise((resolve) => setTimeout(resolve, settleTime))
    await onRefresh()
    isRefreshing.current = false
    setPhase('done')
    setExtent(0)
  }

  useDrag(
    ({ event, first, last, movement: [, way] }) => {
      if (first) isPulled.current = !isRefreshing.current && way > 0 && (scroller.current?.scrollTop ?? 0) <= 0
      if (!isPulled.current) return
      const distance = Math.min(Math.max(way / ScreenMetrics.width(2), 0), furthest)
      setHeld(!last)
      if (!last) {
        if (event.cancelable) event.preventDefault()
        setPhase('pulled')
        setExtent(distance)
        return
      }
      ignoreNextClick()
      if (distance >= enough && !event.type.endsWith('cancel')) refresh()
      else setExtent(0)
    },
    { target: frame, axis: 'y', threshold: tremble, pointer: { touch: true }, eventOptions: { passive: false } },
  )

  return (
    <div ref={frame} className={styles.frame} data-held={isHeld ? '' : undefined}>
      <div className={styles.header}>
        <RefreshHeaderView phase={phase} extent={extent} isHeld={isHeld} />
      </div>
      {/* No transform at rest: it would make the page the frame of its fixed elements. */}
      <div className={styles.page} style={{ transform: extent > 0 ? `translateY(${rem(extent)})` : undefined }}>
        {children}
      </div>
    </div>
  )
}

import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'
import { useHasArrived } from './AppPageRoute'
import styles from './Carousel.module.css'
import { DebouncedTapArea } from './DebouncedTapArea'
import { PagerFrame } from './PagerFrame'
import { type TabController, useTabState, useTabs } from './TabController'
import { useIsPageSeen } from './useIsPageSeen'

interface CarouselProps {
  count: number
  /** With `turnTime`, `onSettled` has to be called once the picture is shown or has failed: see `NetworkImageView`. */
  buildPicture: (place: number, onSettled: () => void) => ReactNode
  /** What a screen reader calls it. */
  labelOf: (place: number) => string
  onTap: (place: number) => void
  /** In milliseconds. With it the carousel moves on by itself while it is visible. */
  turnTime?: number
  /** Where the dots stand, if not at the lower edge. */
  dotsClassName?: string
}

/** Pictures to swipe, one at a time. Fills what it stands in. */
export function Carousel({ count, buildPicture, labelOf, onTap, turnTime, dotsClassName = '' }: CarouselProps) {
  const frame = useRef<HTMLDivElement>(null)
  const tabs = useTabs()
  const { index } = useTabState(tabs)
  /** Lazy loading: the last picture that is fetched. The next one follows before its turn, or when a finger touches the carousel. */
  const [last, setLast] = useState(0)
  const [settled, setSettled] = useState<ReadonlySet<number>>(new Set())
  if (turnTime && settled.has(index) && index >= last) setLast(index + 1)

  // Move on only when the next picture is loaded, too: the user should not see one grey placeholder after the other.
  const isReady = settled.has(index) && settled.has((index + 1) % count)
  useTurns(frame, tabs, count, isReady ? turnTime : undefined)
  useEffect(() => {
    // A refresh may have brought fewer pictures.
    if (index > 0 && index >= count) tabs.select(0)
  }, [tabs, index, count])

  const places = Array.from({ length: count }, (_, place) => place)
  return (
    <div ref={frame} className={styles.carousel} onPointerDown={() => setLast(Math.max(last, index + 1))}>
      <PagerFrame
        tabs={tabs}
        count={count}
        places={places}
        buildPage={(place) =>
          place <= last && (
            <DebouncedTapArea className={styles.page} aria-label={labelOf(place)} onTap={() => onTap(place)}>
              {buildPicture(place, () => setSettled((before) => new Set([...before, place])))}
            </DebouncedTapArea>
          )
        }
      />
      {count > 1 && (
        <div className={`${styles.dots} ${turnTime ? styles.turning : ''} ${dotsClassName}`}>
          {places.map((place) => (
            <span key={place} data-on={place === index || undefined} />
          ))}
        </div>
      )}
    </div>
  )
}

/** Shows the next picture after each `time`, unless a finger holds the pages. */
function useTurns(frame: RefObject<Element | null>, tabs: TabController, count: number, time: number | undefined) {
  const { index, isHeld } = useTabState(tabs)
  const isSeen = useIsSeen(frame)
  useEffect(() => {
    if (!time || !isSeen || isHeld || count < 2) return
    const turn = setTimeout(() => tabs.select((index + 1) % count), time)
    return () => clearTimeout(turn)
  }, [tabs, index, isHeld, isSeen, count, time])
}

/** Whether any of it is on screen: not scrolled away, not in a hidden tab, not under another page. */
export function useIsSeen(element: RefObject<Element | null>): boolean {
  const [isInView, setInView] = useState(false)
  const isPageSeen = useIsPageSeen()
  const hasArrived = useHasArrived()
  useEffect(() => {
    if (!element.current) return
    const observer = new IntersectionObserver(([entry]) => setInView(entry?.isIntersecting ?? false))
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element])
  return isInView && isPageSeen && hasArrived
}

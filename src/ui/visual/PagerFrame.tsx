import { type CSSProperties, type ReactNode, type TransitionEvent, useRef } from 'react'
import styles from './PagerFrame.module.css'
import { type TabController, useTabState } from './TabController'
import { useTabSwipe } from './useTabSwipe'

interface PagerFrameProps {
  tabs: TabController
  /** How many pages there are. */
  count: number
  /** Which of them are in the frame: at least the chosen one and its neighbours. */
  places: number[]
  buildPage: (place: number) => ReactNode
  /**
   * For pages that scroll together with what stands above them (see CollapsingTabs): they are as high as their content.
   * Tells where a page begins that comes in beside the chosen one, in real pixels from the top.
   */
  topOf?: (place: number) => number
  style?: CSSProperties
}

/** Pages side by side, of which one is seen; a finger pulls the next one in. */
export function PagerFrame({ tabs, count, places, buildPage, topOf, style }: PagerFrameProps) {
  const frame = useRef<HTMLDivElement>(null)
  const { index, other, position, isHeld } = useTabState(tabs)
  useTabSwipe(frame, tabs, count)

  const settle = ({ target }: TransitionEvent) => {
    if (target instanceof Element && target.parentElement === frame.current) tabs.settle()
  }
  return (
    <div
      ref={frame}
      className={topOf ? styles.growing : styles.frame}
      style={style}
      data-held={isHeld}
      onTransitionEnd={settle}
    >
      {places.map((place) => (
        <div
          key={place}
          className={styles.page}
          inert={place !== index}
          data-seen={place === index || place === other || undefined}
          style={{ transform: besideBy(place - position), top: place === other ? topOf?.(place) : undefined }}
        >
          {buildPage(place)}
        </div>
      ))}
    </div>
  )
}

/**
 * The page's offset in frame widths. No transform at rest: it would make the page the containing block of its
 * `position: fixed` elements.
 */
const besideBy = (pages: number) => (pages === 0 ? undefined : `translateX(${Math.min(Math.max(pages, -1), 1) * 100}%)`)

import { Children, type ReactNode, type TransitionEvent, useRef } from 'react'
import { type TabController, useTabState } from './TabController'
import styles from './TabPager.module.css'
import { useTabSwipe } from './useTabSwipe'

interface TabPagerProps {
  tabs: TabController
  /**
   * For pages that scroll together with what stands above them (see CollapsingTabs): they are as high as their content.
   * Tells where a page begins that comes in beside the chosen one, in real pixels from the top.
   */
  topOf?: (page: number) => number
  /** One for each tab. */
  children: ReactNode
}

/**
 * The pages under a tab row, swiped in step with the finger. A page is made when it first comes into sight, and then kept
 * with its place.
 *
 *     const tabs = useTabs()
 *     <RoundUnderlineTabIndicator tabs={tabs} titles={['最新', '最热']} />
 *     <TabPager tabs={tabs}>
 *       <NewestWorks />
 *       <HottestWorks />
 *     </TabPager>
 */
export function TabPager({ tabs, topOf, children }: TabPagerProps) {
  const frame = useRef<HTMLDivElement>(null)
  const pages = Children.toArray(children)
  const { index, other, position, isHeld } = useTabState(tabs)
  const made = useRef(new Set<number>())
  made.current.add(index)
  if (other !== undefined) made.current.add(other)
  useTabSwipe(frame, tabs, pages.length)

  const settle = ({ target }: TransitionEvent) => {
    if (target instanceof Element && target.parentElement === frame.current) tabs.settle()
  }
  return (
    <div ref={frame} className={topOf ? styles.growing : styles.frame} data-held={isHeld} onTransitionEnd={settle}>
      {pages.map((page, place) => (
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: a page belongs to its tab
          key={place}
          className={styles.page}
          inert={place !== index}
          data-seen={place === index || place === other || undefined}
          style={{ transform: besideBy(place - position), top: place === other ? topOf?.(place) : undefined }}
        >
          {made.current.has(place) && page}
        </div>
      ))}
    </div>
  )
}

/** In widths of the frame. None in its place: it would make the page the frame of its fixed elements. */
const besideBy = (pages: number) => (pages === 0 ? undefined : `translateX(${Math.min(Math.max(pages, -1), 1) * 100}%)`)

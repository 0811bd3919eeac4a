import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useRedraw } from '@/core/useRedraw'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './CollapsingTabs.module.css'
import { PagePlaces } from './PagePlaces'
import { type TabController, useTabState } from './TabController'
import { TabPager } from './TabPager'

interface CollapsingTabsProps {
  tabs: TabController
  /** The only element that scrolls. The lists of the pages get it, too, and do not scroll by themselves. */
  scroller: RefObject<HTMLDivElement | null>
  /** Scrolls away. */
  header: ReactNode
  /** Sticks to the top when the header has scrolled away. Styles for that state ask for `data-stuck` on an element around it. */
  row: ReactNode
  /** It stands below a top bar, which already leaves room for the phone's status bar. */
  isUnderBar?: boolean
  /** The pages, one for each tab. */
  children: ReactNode
}

/**
 * A header that scrolls away, a tab row that stays, and the pages below, all in one scroller.
 *
 *     const tabs = useTabs()
 *     const scroller = useRef<HTMLDivElement>(null)
 *     <CollapsingTabs tabs={tabs} scroller={scroller} header={<Profile />} row={<RoundUnderlineTabIndicator … />}>
 *       <RefreshListPage scroller={scroller} … />
 *       <RefreshListPage scroller={scroller} … />
 *     </CollapsingTabs>
 */
export function CollapsingTabs(props: CollapsingTabsProps) {
  const { tabs, scroller, header, row, isUnderBar = false, children } = props
  const section = useRef<HTMLElement>(null)
  const [places] = useState(() => new PagePlaces(tabs, scroller, section, isUnderBar))
  const { index, other } = useTabState(tabs)

  useEffect(() => {
    const element = scroller.current
    const follow = () => places.follow()
    element?.addEventListener('scroll', follow, { passive: true })
    return () => element?.removeEventListener('scroll', follow)
  }, [scroller, places])

  const redraw = useRedraw()
  useLayoutEffect(() => {
    places.restore(index)
    // `restore` has scrolled, so the page that moves out needs another `topOf`.
    redraw()
  }, [places, index, redraw])

  useLayoutEffect(() => {
    // Another page comes into view, and its virtual list has to measure. It may redraw at once, so not within this render.
    if (other !== undefined) queueMicrotask(() => places.tellLists())
  }, [places, other])

  return (
    <div className={styles.frame} data-under-bar={isUnderBar || undefined}>
      <div ref={scroller} className={styles.scroller}>
        <div className={styles.header}>{header}</div>
        <section ref={section} className={styles.section}>
          <div className={styles.row}>{row}</div>
          <TabPager tabs={tabs} topOf={(page) => places.topOf(page)}>
            {children}
          </TabPager>
        </section>
      </div>
    </div>
  )
}

/** The scroll distance after which the header is out of sight. */
const headerHeight = (scroller: HTMLElement) =>
  (scroller.querySelector<HTMLElement>(':scope > section')?.offsetTop ?? 0) -
  (scroller.closest('[data-under-bar]') ? 0 : ScreenMetrics.topInset)

/** Scrolls back to the beginning of a page, just below the header, if the user has scrolled past it. */
export function scrollToStart(scroller: HTMLElement | null) {
  // Higher up `hideHeader` may be scrolling the header back into view: any other scroll would stop it.
  if (scroller && scroller.scrollTop > headerHeight(scroller)) scroller.scrollTop = headerHeight(scroller)
}

/** Scrolls the header away, so that what opens below the tab row has all the room there is. Returns a function that scrolls back. */
export function hideHeader(scroller: HTMLElement | null): (() => void) | undefined {
  if (!scroller) return
  const [before, top] = [scroller.scrollTop, headerHeight(scroller)]
  if (before >= top) return
  scroller.scrollTo({ top, behavior: 'smooth' })
  return () => scroller.scrollTo({ top: before, behavior: 'smooth' })
}

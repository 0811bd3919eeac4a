import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useRedraw } from '@/core/useRedraw'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './CollapsingTabs.module.css'
import { PagePlaces } from './PagePlaces'
import { type TabController, useTabState } from './TabController'
import { TabPager } from './TabPager'

interface CollapsingTabsProps {
  tabs: TabController
  /** Everything scrolls in it as one: the lists of the pages get it too, and grow in it. */
  scroller: RefObject<HTMLDivElement | null>
  /** Scrolls away. */
  header: ReactNode
  /** Stays at the top when the header has gone. What shows only then asks for `data-stuck` around it. */
  row: ReactNode
  /** It stands below a bar, which covers the phone's own bar already. */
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
    // The page that leaves now lies somewhere else beside the new one.
    redraw()
  }, [places, index, redraw])

  useLayoutEffect(() => {
    // A page comes into sight. Its list may draw at once, so not within this drawing.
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

/** How far it takes to scroll the header away. */
const headerHeight = (scroller: HTMLElement) =>
  (scroller.querySelector<HTMLElement>(':scope > section')?.offsetTop ?? 0) -
  (scroller.closest('[data-under-bar]') ? 0 : ScreenMetrics.topInset)

/** Takes whoever has scrolled on in a page back to its beginning. */
export function scrollToStart(scroller: HTMLElement | null) {
  // Above it, a header may be on its way back: any other scroll would stop it.
  if (scroller && scroller.scrollTop > headerHeight(scroller)) scroller.scrollTop = headerHeight(scroller)
}

/** Scrolls the header away, so that what opens below the tab row has all the room there is. Returns what brings it back. */
export function hideHeader(scroller: HTMLElement | null): (() => void) | undefined {
  if (!scroller) return
  const [before, top] = [scroller.scrollTop, headerHeight(scroller)]
  if (before >= top) return
  scroller.scrollTo({ top, behavior: 'smooth' })
  return () => scroller.scrollTo({ top: before, behavior: 'smooth' })
}

import { Children, type ReactNode, useEffect, useRef } from 'react'
import { cancelOpening } from '@/ui/dialogs/openOnAnswer'
import { PagerFrame } from './PagerFrame'
import { type TabController, useTabState } from './TabController'

interface TabPagerProps {
  tabs: TabController
  /** See PagerFrame. */
  topOf?: (page: number) => number
  /** One for each tab. */
  children: ReactNode
}

/**
 * The pages under a tab row, swiped in step with the finger. A page is mounted when it is first seen, and then stays mounted with
 * its scroll position.
 *
 *     const tabs = useTabs()
 *     <RoundUnderlineTabIndicator tabs={tabs} titles={['最新', '最热']} />
 *     <TabPager tabs={tabs}>
 *       <NewestWorks />
 *       <HottestWorks />
 *     </TabPager>
 */
export function TabPager({ tabs, topOf, children }: TabPagerProps) {
  const pages = Children.toArray(children)
  const { index, other = index } = useTabState(tabs)
  const made = useRef(new Set<number>())
  made.current.add(index).add(other)
  const last = useRef(index)
  useEffect(() => {
    if (last.current !== index) cancelOpening()
    last.current = index
  }, [index])
  return (
    <PagerFrame
      tabs={tabs}
      count={pages.length}
      places={[...pages.keys()]}
      buildPage={(place) => made.current.has(place) && pages[place]}
      topOf={topOf}
    />
  )
}

/*
 * Shows two pages under one title bar and keeps the indicator, the pager and the red dot in step
 * through a shared `tabs` controller. The tab to begin with comes from a stored preference, which
 * is read while rendering and removed afterwards. While the page is mounted, an `OrderTabEvent`
 * can switch the tab as well.
 */
import { useEffect } from 'react'
import { OrderTabEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { firstOrderTab } from '@/orders/openOrderTab'
import { useDotOfList } from '@/orders/orderDots'
import { ScheduleCalendarPage } from '@/orders/schedule/ScheduleCalendarPage'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DotBadgeText } from '@/ui/controls/DotBadgeText'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import styles from './CameristOrderTab.module.css'
import { RefinedAlbumManagePage } from './RefinedAlbumManagePage'

/**
 * The position of the second page. It has to agree with the order of the titles and of the
 * children of `TabPager`.
 */
const cloud = 1

/** The photographer's fourth main tab: the schedule, and the orders whose photos are being delivered. */
export function CameristOrderTab({ active }: { active: boolean }) {
  // Any stored value other than 1 leads to the schedule.
  const tabs = useTabs(PreferencesStore.getInt(firstOrderTab) === cloud ? cloud : 0)
  const index = useTabIndex(tabs)
  // The second argument is true only while the user can see the second tab: this main tab is
  // active and its index is 1.
  const hasNews = useDotOfList('photos', active && index === cloud)
  useEffect(() => PreferencesStore.remove(firstOrderTab), [])
  useEvent(OrderTabEvent, (event) => {
    tabs.select(event.index)
    // Otherwise the next start of the app would begin with that tab, too.
    PreferencesStore.remove(firstOrderTab)
  })
  return (
    <PageScaffold
      bar={
        <TitleBar
          flat
          leading={null}
          middle={
            <RoundUnderlineTabIndicator
              tabs={tabs}
              titles={[
                '拍摄日程',
                <DotBadgeText key="cloud" hasDot={hasNews}>
                  云选片
                </DotBadgeText>,
              ]}
              className={styles.tabs}
            />
          }
        />
      }
    >
      <TabPager tabs={tabs}>
        <ScheduleCalendarPage />
        <RefinedAlbumManagePage />
      </TabPager>
    </PageScaffold>
  )
}

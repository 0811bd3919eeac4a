import { useEffect } from 'react'
import { OrderTabEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { useSubject } from '@/core/useSubject'
import { firstOrderTab } from '@/orders/openOrderTab'
import { clearOrderDot, orderDots } from '@/orders/orderDots'
import { ScheduleCalendarPage } from '@/orders/schedule/ScheduleCalendarPage'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DotBadgeText } from '@/ui/controls/DotBadgeText'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import styles from './CameristOrderTab.module.css'
import { RefinedAlbumManagePage } from './RefinedAlbumManagePage'

const cloud = 1

/** The fourth tab of a photographer: his shoots, and the photos on their way to his customers. */
export function CameristOrderTab({ active }: { active: boolean }) {
  const tabs = useTabs(PreferencesStore.getInt(firstOrderTab) === cloud ? cloud : 0)
  const index = useTabIndex(tabs)
  const hasNews = useSubject(orderDots, (lists) => lists.includes('photos'))
  useEffect(() => PreferencesStore.remove(firstOrderTab), [])
  useEvent(OrderTabEvent, (event) => tabs.select(event.index))
  const isLooking = useIsPageSeen() && active && index === cloud
  useEffect(() => {
    if (isLooking && hasNews) clearOrderDot('photos')
  }, [isLooking, hasNews])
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

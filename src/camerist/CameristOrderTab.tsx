import { useEffect, useState } from 'react'
import { OrderTabEvent, PushMessageEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { clearOrderNews, firstOrderTab } from '@/orders/openOrderTab'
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

const cloud = 1

/** The fourth tab of a photographer: his shoots, and the photos on their way to his customers. */
export function CameristOrderTab() {
  const tabs = useTabs(PreferencesStore.getInt(firstOrderTab) === cloud ? cloud : 0)
  const index = useTabIndex(tabs)
  const [hasNews, setNews] = useState(false)
  useEffect(() => PreferencesStore.remove(firstOrderTab), [])
  useEvent(OrderTabEvent, (event) => tabs.select(event.index))
  useEvent(PushMessageEvent, ({ refreshKind }) => refreshKind === 2 && setNews(index !== cloud))

  const clearNews = () => {
    setNews(false)
    clearOrderNews()
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: by tap or swipe, whoever comes there has seen the news
  useEffect(() => {
    if (index === cloud) clearNews()
  }, [index])
  const choose = (place: number) => {
    if (place === cloud) clearNews()
    tabs.select(place)
  }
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
              onTap={choose}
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

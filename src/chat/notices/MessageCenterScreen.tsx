import { useState } from 'react'
import { useSubject } from '@/core/useSubject'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import { unreadCounts } from '@/im/unreadCounts'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { ConversationsTab } from './ConversationsTab'
import { InteractionsTab } from './InteractionsTab'
import styles from './MessageCenterScreen.module.css'
import { NoticesTab } from './NoticesTab'
import { UnreadBadge } from './UnreadBadge'

const titles = ['会话', '互动', '通知']

const readAll = [
  () => ChatMessageDao.markRead(),
  () => InteractionNoticeDao.markInteractionsRead(),
  () => InteractionNoticeDao.markSystemNoticesRead(),
]

interface MessageCenterScreenProps {
  /** Whether the main page shows it. */
  active: boolean
}

/** The third tab: chats, what others did about the user, and word of his orders and from the staff. */
export function MessageCenterScreen({ active }: MessageCenterScreenProps) {
  const tabs = useTabs()
  const index = useTabIndex(tabs)
  const isShown = (tab: number) => active && index === tab
  return (
    <div className={styles.page}>
      <header className={styles.header}>
        <RoundUnderlineTabIndicator
          tabs={tabs}
          titles={titles.map((title, tab) => <TabTitle key={title} title={title} tab={tab} isShown={isShown(tab)} />)}
          className={styles.tabs}
        />
        <DebouncedTapArea key={index} className={styles.readAll} data-small onTap={() => readAll[index]?.()}>
          全部已读
        </DebouncedTapArea>
      </header>
      <main className={styles.lists}>
        <TabPager tabs={tabs}>
          <ConversationsTab isShown={isShown(0)} />
          <InteractionsTab isShown={isShown(1)} />
          <NoticesTab isShown={isShown(2)} />
        </TabPager>
      </main>
    </div>
  )
}

interface TabTitleProps {
  title: string
  tab: number
  isShown: boolean
}

/** Notices that come while their tab is on the screen are no news: its number falls only, until the tab is chosen anew. */
function TabTitle({ title, tab, isShown }: TabTitleProps) {
  const count = useSubject(unreadCounts, ({ tabs }) => tabs[tab] ?? 0)
  const [before, setBefore] = useState(count)
  const shown = isShown && tab > 0 ? Math.min(before, count) : count
  if (shown !== before) setBefore(shown)
  return (
    <span className={styles.title}>
      {title}
      <UnreadBadge count={shown} />
    </span>
  )
}

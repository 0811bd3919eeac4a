import { useEffect, useState } from 'react'
import { useSubject } from '@/core/useSubject'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import { unreadCounts } from '@/im/unreadCounts'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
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

/** The third main tab: chats, interactions of other users, and notices about orders or from the staff. */
export function MessageCenterScreen({ active }: MessageCenterScreenProps) {
  const tabs = useTabs()
  const index = useTabIndex(tabs)
  const isShown = (tab: number) => active && index === tab
  useWatched(index, active)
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

/** Notices that come while the user looks at their tab raise no dot. Chats do: each message waits in its own chat. */
function useWatched(index: number, active: boolean) {
  const isWatching = useIsPageSeen() && active && index > 0
  useEffect(() => {
    unreadCounts.watched = isWatching ? index : undefined
    return () => {
      unreadCounts.watched = undefined
    }
  }, [isWatching, index])
}

interface TabTitleProps {
  title: string
  tab: number
  isShown: boolean
}

/**
 * A tab's title with its unread count. Notices that come while their tab is on screen are not added until it is chosen again:
 * meanwhile the count can only fall.
 */
function TabTitle({ title, tab, isShown }: TabTitleProps) {
  const count = useSubject(unreadCounts, (counts) => counts?.tabs[tab])
  const [before, setBefore] = useState(count)
  const isHeld = isShown && tab > 0 && before !== undefined && count !== undefined
  const shown = isHeld ? Math.min(before, count) : count
  if (shown !== before) setBefore(shown)
  return (
    <span className={styles.title}>
      {title}
      <UnreadBadge count={shown ?? 0} />
    </span>
  )
}

import { useSubject } from '@/core/useSubject'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { sessionList } from '@/im/database/chatQueries'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import { unreadCounts } from '@/im/unreadCounts'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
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

/** The mark is all that tells whom the user still has to answer. */
async function readAllChats() {
  const unread = (await sessionList()).filter(({ count }) => count > 0).length
  const markRead = () => ChatMessageDao.markRead()
  if (unread < 2) return markRead()
  AlertDialogs.showAlert({ content: `将${unread}个会话标为已读？`, onConfirm: markRead })
}

const readAll = [
  readAllChats,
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
  return (
    <div className={styles.page}>
      <header className={styles.header}>
        <RoundUnderlineTabIndicator
          tabs={tabs}
          titles={titles.map((title, tab) => <TabTitle key={title} title={title} tab={tab} />)}
          className={styles.tabs}
        />
        <DebouncedTapArea key={index} className={styles.readAll} data-small onTap={() => readAll[index]?.()}>
          全部已读
        </DebouncedTapArea>
      </header>
      <main className={styles.lists}>
        <TabPager tabs={tabs}>
          <ConversationsTab isShown={active && index === 0} />
          <InteractionsTab isShown={active && index === 1} />
          <NoticesTab isShown={active && index === 2} />
        </TabPager>
      </main>
    </div>
  )
}

function TabTitle({ title, tab }: { title: string; tab: number }) {
  const count = useSubject(unreadCounts, ({ tabs }) => tabs[tab] ?? 0)
  return (
    <span className={styles.title}>
      {title}
      <UnreadBadge count={count} />
    </span>
  )
}

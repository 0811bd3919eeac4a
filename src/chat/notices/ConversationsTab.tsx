/*
 * Shows the stored chats with their latest message and unread count, below a row of shortcuts for
 * some users. `readChats` supplies the entries and holds them back during a first fetch. A tap
 * goes to `openConversation`, which decides between the page for a friend request and the chat
 * itself.
 */
import { Relation } from '@/agreed/Relation'
import { useTableList, wholeTable } from '@/chat/tableList'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { type ConversationEntry, sessionList } from '@/im/database/chatQueries'
import { openChat } from '@/im/openChat'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { SendStatus } from '@/models/ChatMessage'
import { AppImages } from '@/ui/AppImages'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { InfoListTile } from '@/ui/rows/RowTile'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ConversationsTab.module.css'
import { UnreadBadge } from './UnreadBadge'

/**
 * The labels also serve as React keys, so they must differ from each other.
 */
const quickActions = [
  { label: '搜索', icon: AppImages.msgSearch, page: RouteTable.chatSearchPage },
  { label: '我的团队', icon: AppImages.msgContact, page: RouteTable.chatFocusFriendPage },
  { label: '建群', icon: AppImages.msgGroup, page: RouteTable.chatGroupChatSelectionPage },
]

/** All chats with their latest messages. Photographers also find their team here. */
export function ConversationsTab({ isShown }: { isShown: boolean }) {
  return (
    <div className={styles.tab}>
      {AppGlobals.currentUser?.is_show_camerist === '1' && <QuickActionRow />}
      <ConversationList isShown={isShown} />
    </div>
  )
}

const QuickActionRow = () => (
  <nav className={styles.actions}>
    {quickActions.map(({ label, icon, page }) => (
      <DebouncedTapArea key={label} className={styles.action} onTap={() => navigator.push(page)}>
        <img src={icon} alt="" />
        {label}
      </DebouncedTapArea>
    ))}
  </nav>
)

/**
 * A new phone fetches the contacts first, then the messages. Until these are here, the list stays empty instead of showing
 * empty chats.
 */
async function readChats() {
  const chats = await sessionList()
  // Both conditions are needed. Once a single message is stored, the chats are shown even during a
  // fetch, and when no fetch is running, contacts without messages are listed as well.
  const isFirstTime = ChatSocketChannel.state.value === 'fetching' && chats.every(({ message }) => !message.msgid)
  return isFirstTime ? [] : chats
}

function ConversationList({ isShown }: { isShown: boolean }) {
  // Rows are identified by the contact and not by the message, so a chat remains the same row when
  // its latest message changes.
  const bloc = useTableList(wholeTable(readChats), {
    idOf: ({ contact }) => contact.username,
    failure: () => '加载会话出错啦~',
    isShown,
  })
  return (
    <RefreshListPage
      bloc={bloc}
      pullUpEnabled={false}
      emptyText="你还没有会话记录哦~"
      buildItem={(entry) => <ConversationListItem {...entry} onTap={() => openConversation(entry)} />}
    />
  )
}

/** Whether a friend request is all that the chat holds: then there is no chat to open yet. */
async function isRequestAlone({ username = '', relation }: ChatConversation) {
  // Checked first, so that messages are read only for a contact who has asked to be a friend.
  if (relation !== Relation.hasAsked) return false
  const messages = await ChatMessageDao.chatPage(username)
  // `every` is true for an empty list, so without the check of the length a chat with no messages
  // would count as a request. Two `askf` messages give true, while an `askf` and a text give
  // false.
  return messages.length > 0 && messages.every(({ ctrl }) => ctrl === 'askf')
}

/**
 * A lone request leads to the page where it can be answered. Anything else is opened as a chat,
 * and the dialog appears if `openChat` reports no success.
 */
export async function openConversation({ contact }: ConversationEntry) {
  if (await isRequestAlone(contact)) {
    navigator.push(RouteTable.untreatedFriendPage, { asker: contact.username })
    // The chat page, which marks messages as read while it is in sight, is not opened on this
    // path, so it has to be done here.
    await ChatMessageDao.markChatRead(contact.username ?? '')
  } else if (!(await openChat(contact))) ConfirmDialog.show('数据异常')
}

interface ConversationListItemProps extends ConversationEntry {
  onTap: () => void
}

export function ConversationListItem({ contact, message, count, onTap }: ConversationListItemProps) {
  // Waiting and refused messages are treated alike: neither has been delivered.
  const isUnsent = message.sendStatu === SendStatus.waiting || message.sendStatu === SendStatus.refused
  // A waiting message 你好 is shown as [未发送] 你好. If the text is empty or missing, the row gets no
  // subtitle.
  const lastWord = isUnsent ? `[未发送] ${message.data}` : message.data
  return (
    <InfoListTile
      className={styles.row}
      leading={<NetworkImageView address={contact.photo_url} imageType={QVImageType.head_circle_200} width={50} />}
      title={contact.shownName}
      subtitle={lastWord || undefined}
      trailing={
        <span className={styles.end}>
          <time>{message.send_tm}</time>
          <UnreadBadge count={count} />
        </span>
      }
      onTap={onTap}
    />
  )
}

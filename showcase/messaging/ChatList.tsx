/*
 * Lists the user's chats with their last message and unread count, under a bar with the nickname
 * and the state of the connection. The rows come from the local tables through a hook, and the
 * state from the socket channel, so each changes on its own. A tap on a row opens that chat. The
 * bar also leads to the help desk and to logging out.
 */
import { endUserSession } from '@/auth/userSession'
import { openChat } from '@/chat/conversation/openChat'
import { useSubject } from '@/core/useSubject'
import { type ChannelState, ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { type ConversationEntry, sessionList } from '@/im/database/chatQueries'
import { AppGlobals } from '@/models/AppGlobals'
import { SendStatus } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ChatList.module.css'
import { useTables } from './useTables'

/**
 * Typed as a Record over ChannelState, so a state added there without a text here fails to
 * compile.
 */
const stateNames: Record<ChannelState, string> = {
  closed: '未连接',
  opening: '连接中…',
  fetching: '收取中…',
  up: '已连接',
}

/**
 * The server is told first, while the session still exists. The local session ends only after that
 * request has settled without throwing.
 */
async function logOut() {
  await ApiClient.post('/usr/logout/')
  await endUserSession()
}

/** It answers everybody, so that one person alone can try a chat. */
async function askHelpDesk() {
  const profile = { username: '100000120', nickname: '官方客服', photo_url: 'files/seed/face-120.jpg' }
  // The help desk may not be among the contacts yet, so its row is ensured first, and the chat
  // opens with that row.
  openChat(await ChatContactDao.ensureOwnRow(UserProfile.of(profile)))
}

export function ChatList() {
  // Undefined until the first read is done, in which case no rows are drawn.
  const entries = useTables(sessionList)
  // The channel's state is turned into its text here, so the title only has to show it.
  const state = useSubject(ChatSocketChannel.state, (value) => stateNames[value])
  const title = (
    <span className={styles.title}>
      {AppGlobals.currentUser?.nickname}
      <small role="status">{state}</small>
    </span>
  )
  const actions = (
    <>
      <DebouncedTapArea data-small className={styles.action} onTap={askHelpDesk}>
        客服
      </DebouncedTapArea>
      <DebouncedTapArea data-small className={styles.action} onTap={logOut}>
        退出
      </DebouncedTapArea>
    </>
  )
  return (
    <PageScaffold bar={<CommonAppBar title={title} leading={null} actions={actions} />} scrolls>
      {entries?.map((entry) => (
        <ChatRow key={entry.contact.username} {...entry} />
      ))}
    </PageScaffold>
  )
}

/**
 * The name falls back with ||, so an empty nickname is passed over just like a missing one: then
 * the real name is shown, and after it the username. A count of 0 draws no badge.
 */
function ChatRow({ contact, message, count }: ConversationEntry) {
  // Waiting and refused messages share one mark before the text, since neither has gone out. Any
  // other status shows the text alone.
  const isUnsent = message.sendStatu === SendStatus.waiting || message.sendStatu === SendStatus.refused
  return (
    <InfoListTile
      className={styles.row}
      leading={<NetworkImageView address={contact.photo_url} imageType={QVImageType.head_circle_100} width={48} />}
      title={contact.nickname || contact.real_name || contact.username}
      subtitle={isUnsent ? `[未发送] ${message.data}` : message.data}
      trailing={
        <span className={styles.end}>
          <time>{message.send_tm}</time>
          {count > 0 && (
            <span className={styles.count} role="status" aria-label={`${count}条未读`}>
              {count}
            </span>
          )}
        </span>
      }
      onTap={() => openChat(contact)}
    />
  )
}

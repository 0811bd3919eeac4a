/*
 * Shows one chat with its input bar and keeps it up to date from the local message table. The page
 * reads as many pages as have been asked for, newest first, and hands each message to a row with
 * its author. While it is the top page it registers itself as the current chat and marks the
 * messages read. Refusals from the socket appear as toasts.
 */
import { useEffect, useState } from 'react'
import type { ChatPageArguments } from '@/chat/conversation/openChat'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { markTimes } from '@/im/markTimes'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatMessage } from '@/models/ChatMessage'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { ChatInput } from './ChatInput'
import styles from './DemoChatPage.module.css'
import { MessageRow } from './MessageRow'
import { useTables } from './useTables'

/**
 * Must equal the number of messages chatPage returns at a time. The button for older messages
 * shows only when the list is exactly full: with two pages asked for, 40 messages show it and 33
 * do not.
 */
const pageSize = 20

/** The latest messages of a chat, newest first. */
async function readLatest(chatId: string, pages: number): Promise<ChatMessage[]> {
  const messages = await ChatMessageDao.chatPage(chatId)
  for (let page = 1; page < pages; page++) {
    // Each further page starts below the oldest message held so far. An empty chat has no such
    // message, so no more queries are made.
    const olderThan = messages.at(-1)?.msgid
    if (olderThan) messages.push(...(await ChatMessageDao.chatPage(chatId, { olderThan })))
  }
  // Runs once over the joined list, so the pages are treated as one sequence.
  markTimes(messages)
  return messages
}

/** A plain chat over the real messaging: text, pictures and voice, with the state of each message. */
export function DemoChatPage({ members }: ChatPageArguments) {
  // The first member is the chat itself, a person or a group, and the rest are the people in it.
  const [chat, ...people] = members
  const chatId = chat?.username ?? ''
  const [pages, setPages] = useState(1)
  const messages = useTables(() => readLatest(chatId, pages), pages)

  // What has come under another page is unread until this one is seen again.
  const isOnTop = useIsOnTop()
  useEffect(() => {
    // A covered page does nothing here. The effect runs again when the page comes back on top.
    if (!isOnTop) return
    AppGlobals.currentChatUser = chat
    ChatMessageDao.markChatRead(chatId)
  }, [chat, chatId, isOnTop])

  useEffect(() => {
    const refusals = ChatSocketManager.changes.subscribe((change) => {
      // Only status changes that give a reason are told. Everything else on this stream is ignored
      // here.
      if (change.kind === 'status' && change.reason) showToast(change.reason)
    })
    return () => refusals.unsubscribe()
  }, [])

  // Stands below the hooks, because React needs them to run in the same order at every render.
  if (!chat) return null
  const isGroup = chat.user_type === '2'
  // The number counts people without the group's own entry: four members give （3）.
  const title = `${chat.nickname || chat.real_name}${isGroup ? `（${people.length}）` : ''}`
  return (
    <PageScaffold
      className={styles.page}
      bar={<CommonAppBar title={title} />}
      bottom={<ChatInput chat={chat} members={members} />}
    >
      {/* It grows upwards: the newest stays in sight by itself. */}
      <ol className={styles.messages}>
        {messages?.map((message) => (
          <MessageRow
            key={message.msgid}
            message={message}
            author={isGroup ? people.find(({ username }) => username === message.sender) : chat}
            isGroup={isGroup}
          />
        ))}
        {messages?.length === pages * pageSize && (
          <button type="button" className={styles.more} onClick={() => setPages(pages + 1)}>
            更早的消息
          </button>
        )}
      </ol>
    </PageScaffold>
  )
}

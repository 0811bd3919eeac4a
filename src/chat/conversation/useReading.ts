import { useEffect, useEffectEvent } from 'react'
import { filter } from 'rxjs'
import { attempt } from '@/core/attempt'
import { type ChatChange, ChatSocketManager } from '@/im/ChatSocketManager'
import { chatIdOf } from '@/im/chatId'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'

/**
 * Marks the messages of a chat as read while its page is in sight, with none above it, also those that arrive. Only so long is
 * it the `currentChatUser` for the rest of the app.
 */
export function useReading(chat: ChatConversation) {
  const { username: chatId = '' } = chat
  const isReading = useIsPageSeen()

  const read = useEffectEvent(() => {
    attempt('useReading', () => ChatMessageDao.markChatRead(chatId))
  })
  /** The message was stored before the chat was on screen, and so as unread. */
  const isUnread = useEffectEvent(
    (change: ChatChange) =>
      change.kind === 'offline' ||
      (change.kind === 'message' && !change.message.isRead && chatIdOf(change.message) === chatId),
  )

  useEffect(() => {
    if (!isReading) return
    AppGlobals.currentChatUser = chat
    read()
    const missed = ChatSocketManager.changes.pipe(filter((change) => isUnread(change))).subscribe(() => read())
    return () => {
      missed.unsubscribe()
      if (AppGlobals.currentChatUser === chat) AppGlobals.currentChatUser = undefined
    }
  }, [chat, isReading])
}

import type { ChatConversation } from '@/models/ChatConversation'

/**
 * Whether the user hears nothing of `speaker` in a chat. A blocked user is silenced in the private chat and in groups of their
 * own. A group that a blocked user creates is blocked as a whole.
 */
export function isSilenced(chat: ChatConversation | undefined, speaker: ChatConversation | undefined): boolean {
  if (chat?.shield === 1) return true
  return speaker?.shield === 1 && (!chat || chat.maker === speaker.username)
}

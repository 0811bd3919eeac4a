import type { ChatConversation } from '@/models/ChatConversation'

/**
 * Whom the user has blocked is not heard: neither in his own chat, nor in a group that he has made. One that he makes while he
 * is blocked is blocked as a whole.
 */
export function isSilenced(chat: ChatConversation | undefined, speaker: ChatConversation | undefined): boolean {
  if (chat?.shield === 1) return true
  return speaker?.shield === 1 && (!chat || chat.maker === speaker.username)
}

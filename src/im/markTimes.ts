import type { ChatMessage } from '@/models/ChatMessage'

/**
 * Marks the messages above which the time is shown. They come newest first, and the oldest always has it. When an older page is
 * added to a list, pass that page and the one message below it: all others keep their marks, so that nothing on screen moves.
 */
export function markTimes(messages: readonly ChatMessage[]) {
  let anchor: ChatMessage | undefined
  for (const message of messages.toReversed()) {
    if (!anchor) message.showTime = 1
    if (!anchor || anchor.markTimeDivider(message)) anchor = message
  }
}

import type { ChatMessage } from '@/models/ChatMessage'

/**
 * Marks above which messages the time stands. They come newest first, and the oldest always has it. A list that has grown by an
 * older page marks this page and the one message below it: what is on screen already keeps its place.
 */
export function markTimes(messages: readonly ChatMessage[]) {
  let anchor: ChatMessage | undefined
  for (const message of messages.toReversed()) {
    if (!anchor) message.showTime = 1
    if (!anchor || anchor.markTimeDivider(message)) anchor = message
  }
}

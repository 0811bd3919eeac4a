import { CommentCountEvent, eventBus } from '@/core/eventBus'
import type { FeedEntry } from '@/models/entries/FeedEntry'

/** So many comments have come to an entry, or have gone. All its cards show it. */
export function countComments(entry: FeedEntry, difference: number) {
  const before = Number.parseInt(entry.commented_cnt ?? '', 10) || 0
  entry.commented_cnt = String(Math.max(0, before + difference))
  eventBus.fire(new CommentCountEvent(entry.id, entry.commented_cnt))
}

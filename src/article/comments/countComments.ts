import { CommentCountEvent, eventBus } from '@/core/eventBus'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { ApiClient } from '@/net/ApiClient'

/** Changes an entry's number of comments, on all its cards. */
export function countComments(entry: FeedEntry, difference: number) {
  const before = Number.parseInt(entry.commented_cnt ?? '', 10) || 0
  entry.commented_cnt = String(Math.max(0, before + difference))
  eventBus.fire(new CommentCountEvent(entry.id, entry.commented_cnt))
}

/** Loads an entry's number of comments. For a comment that was sent without a record of the entry, as from a notice. */
export async function recountComments(nid: string | undefined, nid_type: string | undefined) {
  const { data } = await ApiClient.get('/works/independent_display/', { nid, nid_type })
  const { commented_cnt } = Object(data)
  if (commented_cnt) eventBus.fire(new CommentCountEvent(nid, String(commented_cnt)))
}

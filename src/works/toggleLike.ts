import { requireLogin } from '@/auth/requireLogin'
import { eventBus } from '@/core/eventBus'
import { oneAtATime } from '@/core/oneAtATime'
import { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { type Likeable, likeContent } from './likeContent'

/** The signed-in user has liked `item`, or taken the like back. `item` holds the new state. */
export class LikeChangedEvent {
  constructor(readonly item: Likeable) {}
}

const run = oneAtATime()

/** For a tap on a heart: requests the opposite of the present state. A comment also needs its entry. Guests get the login instead. */
export const toggleLike = (item: Likeable, entry?: FeedEntry) =>
  requireLogin(() => run(() => like(item, entry), item instanceof CommentItem ? item : item.id))

async function like(item: Likeable, entry?: FeedEntry) {
  const wasLiked = item.do_thumb_up === '1'
  const reply = await likeContent(item, !wasLiked, entry)
  if (!reply) return
  const isLiked = reply.do_thumb_up === '1'
  item.do_thumb_up = isLiked ? '1' : '0'
  if (!(item instanceof CommentItem)) item.liked_cnt = String(reply.content_liked_cnt ?? item.liked_cnt ?? 0)
  else if (isLiked !== wasLiked) item.like_cnt = Math.max(0, item.like_cnt + (isLiked ? 1 : -1))
  eventBus.fire(new LikeChangedEvent(item))
}

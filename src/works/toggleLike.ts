import { requireLogin } from '@/auth/requireLogin'
import { eventBus } from '@/core/eventBus'
import { oneAtATime } from '@/core/oneAtATime'
import { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { type Likeable, likeContent } from './likeContent'

/** The signed-in user likes something, or no longer: it stands in the item. */
export class LikeChangedEvent {
  constructor(readonly item: Likeable) {}
}

const run = oneAtATime()

/** A tap on a heart: asks for the opposite of what it shows. A comment comes with its entry. A guest gets to the login instead. */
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

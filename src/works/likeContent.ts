import { CommentGoneEvent, EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'

/** What can be liked. */
export type Likeable = FeedEntry | CommentItem

export const writerOf = (item: Likeable) => (item instanceof CommentItem ? item.from_user : item.username)

/** The state after a like. */
interface LikeReply {
  do_thumb_up: string
  /** Only sent for entries. */
  content_liked_cnt?: string
}

/** Likes an entry, a comment or a reply, or takes the like back. Undefined if the server has not accepted it. */
export async function likeContent(item: Likeable, likes: boolean, entry?: FeedEntry): Promise<LikeReply | undefined> {
  const { path, ...request } = requestFor(item, entry)
  const thumb = likes ? '1' : '0'
  const response = await ApiClient.post(path, { ...request, thumb }, { toast: true })
  tellRefusal(response)
  const { ok, data, hasGone } = response
  if (hasGone) {
    const isComment = item instanceof CommentItem
    eventBus.fire(isComment ? new CommentGoneEvent(item.floor_id, item.sub_floor_id) : new EntryDeletedEvent(item.id))
  }
  // Some servers do not send the new state: then it is the requested one.
  return ok ? { do_thumb_up: thumb, ...(data as Partial<LikeReply> | undefined) } : undefined
}

function requestFor(item: Likeable, entry?: FeedEntry) {
  const to_username = writerOf(item)
  if (!(item instanceof CommentItem)) {
    return { path: '/usr/like_works/', nid: item.id, status: item.type, to_username, type: 0 }
  }
  const { floor_id, sub_floor_id } = item
  const comment = { nid: entry?.id, nid_type: entry?.type, floor_id }
  return sub_floor_id === undefined
    ? { path: '/comments/comment_like/', ...comment, to_username, type: 1 }
    : { path: '/comments/comment_sec_like/', ...comment, sub_floor_id, to_username, type: 2 }
}

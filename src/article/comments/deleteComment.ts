import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { ApiClient } from '@/net/ApiClient'

/** Deletes a floor with all its replies, or one reply. Tells whether the server has done it. */
export async function deleteComment(entry: FeedEntry, { floor_id, sub_floor_id }: CommentItem): Promise<boolean> {
  const floor = { nid: entry.id, nid_type: entry.type, floor_id }
  const { ok } =
    sub_floor_id === undefined
      ? await ApiClient.delete('/comments/comment_area/', floor)
      : await ApiClient.delete('/comments/comment_area_detail/', { ...floor, sub_floor_id })
  return ok
}

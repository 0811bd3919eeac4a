/*
 * Sends one delete request and returns its response as it is; events and counts are left to the
 * caller.
 */
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'

/** Deletes a top-level comment with all its replies, or one reply. */
export function deleteComment(entry: FeedEntry, { floor_id, sub_floor_id }: CommentItem): Promise<ApiResponse> {
  const floor = { nid: entry.id, nid_type: entry.type, floor_id }
  // Compared with undefined, so that a reply numbered 0 would not delete its whole floor.
  return sub_floor_id === undefined
    ? ApiClient.delete('/comments/comment_area/', floor)
    : ApiClient.delete('/comments/comment_area_detail/', { ...floor, sub_floor_id })
}

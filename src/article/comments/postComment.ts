import { ApiClient } from '@/net/ApiClient'

export interface CommentRequest {
  /** The entry and its kind. */
  nid?: string
  nid_type?: string
  /** Whom it answers: the author of the entry, or of a comment. */
  to_user?: string
  to_user_nickname?: string
  comment: string
  /** Makes it a reply in this floor. */
  floor_id?: number
}

/** Answers with the number of the new comment. */
export const postComment = (comment: CommentRequest) =>
  ApiClient.post(comment.floor_id ? '/comments/comment_area_detail/' : '/comments/comment_area/', comment)

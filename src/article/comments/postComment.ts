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
  /** Stays when it is sent again: the same words under another one are a comment of their own. */
  sending?: string
}

/** Answers with the number of the new comment. */
export const postComment = (comment: CommentRequest) =>
  ApiClient.post(comment.floor_id ? '/comments/comment_area_detail/' : '/comments/comment_area/', comment)

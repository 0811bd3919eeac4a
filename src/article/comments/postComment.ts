import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { CommentGoneEvent, EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { CommentItem } from '@/models/entries/CommentItem'
import { ApiClient } from '@/net/ApiClient'

export interface CommentRequest {
  /** The entry and its kind. */
  nid?: string
  nid_type?: string
  /** The addressee: the author of the entry, or of a comment. */
  to_user?: string
  to_user_nickname?: string
  comment: string
  /** Makes it a reply below this top-level comment. */
  floor_id?: number
  /** Idempotency key: the same when a comment is sent again. The same text with another key is a new comment. */
  sending?: string
}

/** The signed-in user has commented on an entry. The server answers with the same comment when it was sent twice. */
export class CommentPostedEvent {
  constructor(
    readonly nid: string | undefined,
    readonly comment: CommentItem,
  ) {}
}

/** Resolves with the new comment, or with the reason of a failure. Open lists of comments learn of it by `CommentPostedEvent`. */
export async function postComment(request: CommentRequest): Promise<CommentItem | string> {
  const { nid, nid_type, to_user, comment, to_user_nickname, floor_id, sending } = request
  const path = floor_id ? '/comments/comment_area_detail/' : '/comments/comment_area/'
  const sent = { nid, nid_type, to_user, comment, to_user_nickname, floor_id, sending }
  const response = await ApiClient.post(path, sent)
  if (response.hasGone) eventBus.fire(floor_id ? new CommentGoneEvent(floor_id) : new EntryDeletedEvent(nid))
  const number = Number(response.data)
  if (!Number.isInteger(response.data) || number <= 0) return response.reasonOr('评论失败')
  const posted = writtenNow(request, number)
  eventBus.fire(new CommentPostedEvent(nid, posted))
  return posted
}

/** As the server will list it. */
function writtenNow({ comment, to_user, to_user_nickname, floor_id }: CommentRequest, number: number): CommentItem {
  const { username: from_user, nickname, photo_url: photo } = AppGlobals.currentUser ?? {}
  const tm = formatChineseDate(DateUtil.now(), DateFormat.NORMAL)
  const place = floor_id ? { floor_id, sub_floor_id: number } : { floor_id: number, sub_floor: [] }
  return CommentItem.of({ ...place, from_user, nickname, photo, to_user, to_user_nickname, comment, tm })
}

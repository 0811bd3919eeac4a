import { AppBloc, BlocEvent } from '@/core/bloc/AppBloc'
import { BlankState, InitialState, ListState, ValueState } from '@/core/bloc/states'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { CommentGoneEvent, EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { CommentItem } from '@/models/entries/CommentItem'
import { type CommentRequest, postComment } from './postComment'

/** A comment is to be posted. */
export class CommentAreaEvent extends BlocEvent {
  constructor(readonly request: CommentRequest) {
    super()
  }
}

/** The signed-in user has commented on an entry. The server answers with the same comment when it was sent twice. */
export class CommentPostedEvent {
  constructor(
    readonly nid: string | undefined,
    readonly comment: CommentItem,
  ) {}
}

/**
 * Posts comments:
 * - `BlankState`: one is on its way, and one of the next two will follow.
 * - `ListState`: it was posted; `value` is the new `CommentItem`. Open lists of comments hear of it by themselves.
 * - `ValueState`: it was not; `value` says why.
 */
export class CommentAreaBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof CommentAreaEvent)) return
    yield new BlankState()
    const { floor_id, nid } = event.request
    const { data, reason, hasGone } = await postComment(event.request)
    if (hasGone) eventBus.fire(floor_id ? new CommentGoneEvent(floor_id) : new EntryDeletedEvent(nid))
    if (Number.isInteger(data) && Number(data) > 0) {
      const comment = writtenNow(event.request, Number(data))
      eventBus.fire(new CommentPostedEvent(event.request.nid, comment))
      yield new ListState({ value: comment })
    } else yield new ValueState({ value: reason || '评论失败' })
  }
}

/** As the server will list it. */
function writtenNow({ comment, to_user, to_user_nickname, floor_id }: CommentRequest, number: number): CommentItem {
  const { username: from_user, nickname, photo_url: photo } = AppGlobals.currentUser ?? {}
  const tm = formatChineseDate(DateUtil.now(), DateFormat.NORMAL)
  const place = floor_id ? { floor_id, sub_floor_id: number } : { floor_id: number, sub_floor: [] }
  return CommentItem.of({ ...place, from_user, nickname, photo, to_user, to_user_nickname, comment, tm })
}

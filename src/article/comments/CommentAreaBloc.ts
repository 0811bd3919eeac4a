import { AppBloc, BlocEvent } from '@/core/bloc/AppBloc'
import { SubmitEvent } from '@/core/bloc/events'
import { BlankState, EmptyState, ListState, PairState, ValueState } from '@/core/bloc/states'
import { type CommentRequest, postComment } from './postComment'

/** The input was opened or closed, or a comment is to be posted. */
export class CommentAreaEvent extends BlocEvent {
  constructor(readonly action: 'open' | 'close' | CommentRequest) {
    super()
  }
}

/**
 * What a page's comment input is doing:
 * - `PairState`: it is closed. With a number as `first`, so many comments have just been deleted.
 * - `EmptyState`: it is open.
 * - `BlankState`: a comment is on its way, and one of the next two will follow.
 * - `ListState`: it was posted; `value` holds it, with the numbers that the server gave it.
 * - `ValueState`: it was not; `value` says why.
 */
export class CommentAreaBloc extends AppBloc {
  private sequence = 0

  constructor() {
    super(new PairState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof SubmitEvent) yield new PairState({ first: event.value, second: this.sequence++ })
    if (!(event instanceof CommentAreaEvent)) return
    const { action } = event
    if (action === 'close') yield new PairState()
    else if (action === 'open') yield new EmptyState()
    else {
      yield new BlankState()
      yield await this.post(action)
    }
  }

  private async post(request: CommentRequest) {
    const { data, message } = await postComment(request)
    if (!Number.isInteger(data) || Number(data) <= 0) return new ValueState({ value: message || '评论失败' })
    const { floor_id, comment, to_user, to_user_nickname } = request
    const numbers = floor_id ? { floor_id, sub_floor_id: data } : { floor_id: data }
    return new ListState({ value: { ...numbers, comment, to_user, to_user_nickname } })
  }
}

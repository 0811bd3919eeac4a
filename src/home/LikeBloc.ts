import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { ListUpdateEvent, RefreshEvent } from '@/core/bloc/events'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { DataState, FlagState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { oneAtATime } from '@/core/oneAtATime'
import { AppGlobals } from '@/models/AppGlobals'
import { CommentItem } from '@/models/entries/CommentItem'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { HomeApi, type LikeRequest } from './HomeApi'

const requestFor = (item: FeedEntry | CommentItem): LikeRequest => {
  if (!(item instanceof CommentItem)) {
    return { type: 0, nid: item.id, status: item.type, to_username: item.username }
  }
  const comment = {
    nid: item.targetId,
    nid_type: item.targetType,
    floor_id: item.floor_id,
    to_username: item.from_user,
  }
  return item.sub_floor_id === undefined
    ? { type: 1, ...comment }
    : { type: 2, ...comment, sub_floor_id: item.sub_floor_id }
}

/**
 * Likes entries and comments, and tells the item in a `DataState` (`data`). Each card makes its own, which redraws it after a
 * like here or on the entry's page. The app's one holder hears of all likes.
 */
export class LikeBloc extends AppBloc {
  private readonly runLike = oneAtATime()
  private sequence = 0

  constructor(private readonly api = new HomeApi()) {
    super(new FlagState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof RefreshEvent) yield new FlagState()
    if (event instanceof ListUpdateEvent) yield new DataState({ data: event.list, sequence: this.sequence++ })
  }

  /** Likes an item, or no longer, and writes the server's answer into it. */
  like(item: FeedEntry | CommentItem) {
    return this.runLike(() => this.sendLike(item))
  }

  private async sendLike(item: FeedEntry | CommentItem) {
    const count = await this.api.likeContent(requestFor(item))
    if (count === undefined) return
    const isLiked = item.do_thumb_up !== '1'
    item.do_thumb_up = isLiked ? '1' : '0'
    if (item instanceof CommentItem) item.like_cnt = Math.max(0, item.like_cnt + (isLiked ? 1 : -1))
    else item.liked_cnt = count
    for (const holder of new Set([this, likeBloc()])) holder?.add(new ListUpdateEvent({ list: item }))
  }
}

/** The app's one holder; `src/app` makes it. */
export const likeBloc = () => AppGlobals.likeBloc as LikeBloc

/** Keeps the hearts of a list true: the entry may have been liked elsewhere, as another record. Its own card redraws itself. */
export function useLikedList<Entry>(list: PagedListBloc<Entry>) {
  useBlocListener(likeBloc(), (state) => {
    const liked = state instanceof DataState ? state.data : undefined
    if (!(liked instanceof FeedEntry)) return
    list.change((entries) => {
      const copy = entries.find((entry) => entry !== liked && liked.equals(entry)) as FeedEntry | undefined
      if (!copy) return undefined
      copy.do_thumb_up = liked.do_thumb_up
      copy.liked_cnt = liked.liked_cnt
      return entries
    })
  })
}

import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { CommentCountEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { useRedraw } from '@/core/useRedraw'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { LikeChangedEvent } from './toggleLike'

/** Copies the likes if both are the same entry: other pages may have a record of their own. Tells whether they are. */
function takeLikes(entry: unknown, { item }: LikeChangedEvent): boolean {
  if (!(entry instanceof FeedEntry && item instanceof FeedEntry && entry.equals(item))) return false
  entry.do_thumb_up = item.do_thumb_up
  entry.liked_cnt = item.liked_cnt
  return true
}

function takeComments(entry: unknown, { id, count }: CommentCountEvent): boolean {
  if (!(entry instanceof FeedEntry && entry.id === id)) return false
  entry.commented_cnt = count
  return true
}

/** Redraws the view of an entry whenever its likes or comments change, on any page. */
export function useCounts(entry: FeedEntry) {
  const redraw = useRedraw()
  useEvent(LikeChangedEvent, (event) => takeLikes(entry, event) && redraw())
  useEvent(CommentCountEvent, (event) => takeComments(entry, event) && redraw())
}

/** Updates likes and comments in all records of a list, without drawing. Cards on screen redraw by `useCounts`. */
export function useCountedList<Entry>(list: PagedListBloc<Entry>) {
  const keep = (take: (entry: unknown) => boolean) =>
    list.change((entries) => {
      for (const entry of entries) take(entry)
      return undefined
    })
  useEvent(LikeChangedEvent, (event) => keep((entry) => takeLikes(entry, event)))
  useEvent(CommentCountEvent, (event) => keep((entry) => takeComments(entry, event)))
}

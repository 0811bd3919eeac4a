import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { CommentCountEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { useRedraw } from '@/core/useRedraw'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { LikeChangedEvent } from './toggleLike'

/** The entry may have been liked elsewhere, as another record. Tells whether it is the same entry. */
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

/** Redraws the view of an entry whenever that is liked or talked about, wherever. */
export function useCounts(entry: FeedEntry) {
  const redraw = useRedraw()
  useEvent(LikeChangedEvent, (event) => takeLikes(entry, event) && redraw())
  useEvent(CommentCountEvent, (event) => takeComments(entry, event) && redraw())
}

/** Keeps the counts of a list true that are not on screen. Those that are redraw themselves, and the list need not. */
export function useCountedList<Entry>(list: PagedListBloc<Entry>) {
  const keep = (take: (entry: unknown) => boolean) =>
    list.change((entries) => {
      for (const entry of entries) take(entry)
      return undefined
    })
  useEvent(LikeChangedEvent, (event) => keep((entry) => takeLikes(entry, event)))
  useEvent(CommentCountEvent, (event) => keep((entry) => takeComments(entry, event)))
}

import { useReducer } from 'react'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useEvent } from '@/core/useEvent'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { LikeChangedEvent } from './toggleLike'

/** The entry may have been liked elsewhere, as another record. Tells whether it is the same entry. */
function takeLikes(entry: unknown, { item }: LikeChangedEvent): boolean {
  if (!(entry instanceof FeedEntry && item instanceof FeedEntry && entry.equals(item))) return false
  entry.do_thumb_up = item.do_thumb_up
  entry.liked_cnt = item.liked_cnt
  return true
}

/** Redraws the view of an entry whenever that is liked, wherever. */
export function useLikes(entry: FeedEntry) {
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  useEvent(LikeChangedEvent, (event) => takeLikes(entry, event) && redraw())
}

/** Keeps the hearts of a list true that are not on screen. Those that are redraw themselves, and the list need not. */
export function useLikedList<Entry>(list: PagedListBloc<Entry>) {
  useEvent(LikeChangedEvent, (event) =>
    list.change((entries) => {
      for (const entry of entries) takeLikes(entry, event)
      return undefined
    }),
  )
}

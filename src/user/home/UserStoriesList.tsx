/*
 * Shows one user's stories in a paged list and loads them again whenever a story or an order
 * changes. The same `username` serves as the first `loadKey` and as the argument of each later
 * load, so both ask for the same user's entries.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { OrderChangedEvent, StoriesChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { UserHomeApi } from '@/people/UserHomeApi'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { type UserTabProps, whoOf } from './UserTab'

/** A customer's stories about shoots. */
export function UserStoriesList({ username, ...list }: UserTabProps) {
  const bloc = useOwned(() => new PagedListBloc<FeedEntry>(new UserHomeApi(), '/usr/my_story/', entryListOptions))
  // Reads `username` from the current render, so a reload asks for the user now shown.
  const loadAnew = () => bloc.load(username)
  useEvent(StoriesChangedEvent, loadAnew)
  // Fired after an evaluation, too, which becomes a story.
  useEvent(OrderChangedEvent, loadAnew)
  return (
    <EntryList
      bloc={bloc}
      loadKey={username}
      {...list}
      areOfOneAuthor
      emptyText={`${whoOf(username)}还没有摄影故事哦~`}
    />
  )
}

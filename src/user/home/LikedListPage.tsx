import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { useEvent } from '@/core/useEvent'
import { FeedEntry } from '@/models/entries/FeedEntry'
import { UserHomeApi } from '@/people/UserHomeApi'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { LikeChangedEvent } from '@/works/toggleLike'
import { isOwnName, type UserTabProps, whoOf } from './UserTab'

/** The entries that a user likes. The signed-in user's own list is updated after each like, wherever it is given. */
export function LikedListPage({ username, ...list }: UserTabProps) {
  const bloc = useOwned(() => new PagedListBloc<FeedEntry>(new UserHomeApi(), '/usr/my_thumb_up/', entryListOptions))
  useEvent(LikeChangedEvent, ({ item }) => {
    if (!isOwnName(username) || !(item instanceof FeedEntry)) return
    if (item.do_thumb_up !== '1') bloc.drop(item)
    else if (entryListOptions.keep(item)) bloc.insert(item)
  })
  return <EntryList bloc={bloc} loadKey={username} {...list} emptyText={`${whoOf(username)}还没有点赞记录哦~`} />
}

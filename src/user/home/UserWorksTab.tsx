/*
 * Shows a photographer's works in a paged list that loads again when works change. Whether the
 * page belongs to the signed-in user decides which works are listed, whether the publishing row
 * appears and what an empty list says.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { WorksChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { AppGlobals } from '@/models/AppGlobals'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import type { UserProfile } from '@/models/UserProfile'
import { UserHomeApi } from '@/people/UserHomeApi'
import { chooseUpload } from '@/publish/chooseUpload'
import { EntryList, entryListOptions } from '@/works/EntryList'
import { PublishRow } from './PublishRow'
import { isOwnName, type UserTabProps, whoOf } from './UserTab'

const path = '/usr/works_show/'
const advice = '请点击预约>发布摄影服务\n最少发布一个供消费者预约的摄影服务后\n再来发布相关作品吧~~'

interface UserWorksTabProps extends UserTabProps {
  user: UserProfile
}

/** The works of a photographer. Works whose pictures were deleted are only shown to the photographer. */
export function UserWorksTab({ username, user, ...list }: UserWorksTabProps) {
  const isOwn = isOwnName(username)
  // On the own page only `idOf` is taken from the shared options, so whatever else they hold, such
  // as hiding works without pictures, does not apply there.
  const options = isOwn ? { idOf: entryListOptions.idOf } : entryListOptions
  const bloc = useOwned(() => new PagedListBloc<FeedEntry>(new UserHomeApi(), path, options))
  useEvent(WorksChangedEvent, () => bloc.load(username))
  // The flag is a string, so it is compared with '1'; a plain truth test would accept '0', too.
  const mayPublish = isOwn && AppGlobals.currentUser?.is_show_camerist === '1'
  return (
    <EntryList
      bloc={bloc}
      loadKey={username}
      {...list}
      areOfOneAuthor
      common={{ photo: user.photo_url, do_focus: user.do_focus }}
      header={mayPublish && <PublishRow title="发布新作品" onTap={() => chooseUpload()} />}
      emptyText={mayPublish ? advice : `${whoOf(username)}还没有发布摄影作品哦~`}
    />
  )
}

/*
 * Shows a user's followers or followed users with one shared page, where `list` picks the request
 * path and the texts. The rows come page by page through a bloc, which `useFollowedList` also
 * receives.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { UserProfile } from '@/models/UserProfile'
import { FollowListRow } from '@/people/FollowListRow'
import { useFollowedList } from '@/people/useFollowedList'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { FollowListApi } from './FollowListApi'

interface FollowListPageProps {
  /** The user whose followers, or followed users, are listed. */
  username: string
}

/**
 * Adds the two routes to the navigator's own interface, which ties their names to the arguments
 * they take.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/myFansPage': FollowListPageProps
    '/myFocusPage': FollowListPageProps
  }
}

/**
 * Each path must also be a key of `lists` in `FollowListApi`, which defines how its answer is
 * read.
 */
const lists = {
  fans: { path: '/usr/my_fans/', title: '粉丝', emptyText: '还没有粉丝哦~' },
  focus: { path: '/usr/my_focus/', title: '关注', emptyText: '还没有关注对象哦~' },
}

export const MyFansPage = (props: FollowListPageProps) => <FollowListPage {...props} list="fans" />
export const MyFocusPage = (props: FollowListPageProps) => <FollowListPage {...props} list="focus" />

function FollowListPage({ username, list }: FollowListPageProps & { list: keyof typeof lists }) {
  const { path, title, emptyText } = lists[list]
  // Changes only the wording: the own followers are headed '我的粉丝', those of others 'Ta的粉丝'.
  const isOwn = username === AppGlobals.currentUser?.username
  const bloc = useOwned(
    () =>
      new PagedListBloc<UserProfile>(new FollowListApi(), path, {
        idOf: (user) => user.username,
      }),
  )
  useFollowedList(bloc)
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={username}
      buildTopBar={() => <CommonAppBar title={`${isOwn ? '我' : 'Ta'}的${title}`} />}
      emptyText={`${isOwn ? '你' : 'Ta'}${emptyText}`}
      buildItem={(user) => <FollowListRow user={user} />}
    />
  )
}

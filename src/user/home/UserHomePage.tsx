/*
 * Shows a user with a header and three tabs of lists, either as the own tab of the main page or as
 * a page opened for any user. A UserHomeBloc holds the profile; events about follows, likes and
 * profile changes either alter it directly or make it load again, and RecordPage renders the
 * result. The view below picks its tabs by the photographer or customer mode found when it is
 * first rendered. Loaded profiles are also handed to learnProfile, which keeps the session up to
 * date.
 */
import { useEffect, useRef, useState } from 'react'
import { useWayBack } from '@/auth/requireLogin'
import { learnProfile } from '@/auth/userSession'
import { useBlocListener, useOwned, useRecord } from '@/core/bloc/useBloc'
import { FollowChangedEvent, LikesReceivedEvent, TabSwitchEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { nonOrderTypes } from '@/media/upload/ImageUploadService'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { useProfileChange } from '@/models/useProfileChange'
import { openUserHome } from '@/people/openUserHome'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { RecordPage } from '@/ui/visual/RecordPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { directSaleRecord } from '@/works/directSaleRecord'
import { writerOf } from '@/works/likeContent'
import { LikeChangedEvent } from '@/works/toggleLike'
import { LikedListPage } from './LikedListPage'
import { UserHomeBloc } from './UserHomeBloc'
import { UserHomeHeader } from './UserHomeHeader'
import styles from './UserHomePage.module.css'
import { UserSeriesTab } from './UserSeriesTab'
import { UserStoriesList } from './UserStoriesList'
import { UserTitleBar } from './UserTitleBar'
import { UserWorksTab } from './UserWorksTab'
import { WishListPage } from './WishListPage'

interface UserHomePageProps {
  /** The user to show. `username` is enough. */
  model: { username?: string; nickname?: string }
  /** 1: the fifth tab of the main page. */
  from: number
}

/**
 * Adds this route to the argument types of the navigator, so that a push to it is checked against
 * the props of the page.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/userHomePage': UserHomePageProps
  }
}

/** The page of a user. As a tab, it is the signed-in user's own page, with the menu. */
export function UserHomePage({ model, from }: UserHomePageProps) {
  const { username = '' } = model
  const isTab = from === 1
  const own = AppGlobals.currentUser
  // Not the same as isTab: users can also open their own page from a card, and then get it without
  // the menu. For a guest the right side is undefined, which never equals the '' of a missing
  // username.
  const isOwn = username === own?.username
  // The tab starts with the signed-in user, so it has content before the first answer. Elsewhere
  // the page starts empty and waits for the request.
  const bloc = useOwned(() => new UserHomeBloc(username, isTab ? own : undefined))
  const load = () => bloc.load()
  useWayBack(() => !isTab && openUserHome(username, model.nickname))

  // On the page of the followed user, the button and the number of fans change at once. The own
  // page loads again whoever was followed, because its number of followed users has changed.
  useEvent(FollowChangedEvent, (event) => {
    if (event.username === username) bloc.follow(event.isFollowed)
    if (isOwn) load()
  })
  // A like changes the total of the entry's writer, so the page loads only if it shows that
  // writer.
  useEvent(LikeChangedEvent, ({ item }) => writerOf(item) === username && load())
  useEvent(LikesReceivedEvent, () => isOwn && load())
  // Load anew when the tab opens: others may have followed or liked the user meanwhile.
  useEvent(TabSwitchEvent, ({ index }) => isTab && index === MainTab.own && load())
  // The change is shown first and then confirmed by a new request, so the page does not wait for
  // the answer.
  useProfileChange((profile) => {
    if (profile.username !== username) return
    bloc.change(profile)
    load()
  })
  // Runs for the profiles of other users too, as isOwn is not checked here.
  useBlocListener(bloc, () => bloc.data && learnProfile(bloc.data))
  useEffect(() => {
    // A direct-sale link only counts for its own photographer: it ends when the user opens the page of another one.
    if (!isOwn && username !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  }, [isOwn, username])

  // Undefined until a profile is there. The title bar then makes do with the names in model, and a
  // page that is not the tab has no share button yet.
  const user = useRecord(bloc)
  // Goes by is_show_camerist and not by the current mode, so a photographer in customer mode can
  // still switch back.
  const ownAction = own?.is_show_camerist === '1' ? 'changeMode' : 'certify'
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => (
        <UserTitleBar user={user ?? UserProfile.of(model)} action={isTab ? ownAction : user && 'share'} />
      )}
      emptyText="没有此用户"
      buildContent={(shown) => <UserHomeView user={shown} isOwn={isOwn} isTab={isTab} onPulled={load} />}
    />
  )
}

interface UserHomeViewProps {
  user: UserProfile
  isOwn: boolean
  isTab: boolean
  onPulled: () => void
}

function UserHomeView({ user, isOwn, isTab, onPulled }: UserHomeViewProps) {
  const { username = '' } = user
  const scroller = useRef<HTMLDivElement>(null)
  // The indicator and the pages share this controller, so the underline and the visible list stay
  // together.
  const tabs = useTabs()
  // The own tab follows the mode chosen on this phone, with customer as the default. Other pages
  // follow the profile: photographers who open their own page from a card see it as visitors do,
  // even in customer mode.
  const present = isTab ? (AppGlobals.currentUser?.localType ?? '0') : user.is_show_camerist
  // The lists stay the same, even if the user becomes a photographer elsewhere while the page is open.
  const [mode] = useState(present)
  const isPhotographer = mode === '1'
  // The lists get the same scroller as CollapsingTabs, so they and the collapsing header work with
  // one scrolling element.
  const list = { username, scroller, onPulled }
  return (
    <CollapsingTabs
      isUnderBar
      tabs={tabs}
      scroller={scroller}
      header={
        <div className={styles.header}>
          <UserHomeHeader user={user} isOwn={isOwn} isPhotographer={isPhotographer} />
          {isOwn && <TransferStatusView queue={UploadImageTaskManager.instance} types={nonOrderTypes} />}
        </div>
      }
      row={
        <RoundUnderlineTabIndicator
          tabs={tabs}
          titles={isPhotographer ? ['作品', '预约', '赞过'] : ['故事', '心愿', '赞过']}
          className={styles.tabs}
        />
      }
    >
      {mode === '1' ? <UserWorksTab {...list} user={user} /> : mode === '0' && <UserStoriesList {...list} />}
      {mode === '1' ? <UserSeriesTab {...list} /> : mode === '0' && <WishListPage {...list} />}
      {(mode === '1' || mode === '0') && <LikedListPage {...list} />}
    </CollapsingTabs>
  )
}

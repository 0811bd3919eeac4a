import { type ReactNode, useEffect, useRef, useState } from 'react'
import { openCertification } from '@/camerist/openCertification'
import { LoadEvent } from '@/core/bloc/events'
import type { DataState } from '@/core/bloc/states'
import { useBlocListener, useBlocState, useOwned } from '@/core/bloc/useBloc'
import { FollowChangedEvent, LikesReceivedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { nonOrderTypes } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'
import { SharePanel } from '@/share/SharePanel'
import { AppImages } from '@/ui/AppImages'
import { TitleBar } from '@/ui/bars/TitleBar'
import { BlocPage } from '@/ui/visual/BlocPage'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { profileRefreshBloc } from '@/user/profile/ProfileRefreshBloc'
import { directSaleRecord } from '@/works/directSaleRecord'
import { LikedListPage } from './LikedListPage'
import { showMineMenu } from './MineMenu'
import { switchUserMode } from './switchUserMode'
import { UserHomeBloc } from './UserHomeBloc'
import { UserHomeHeader } from './UserHomeHeader'
import styles from './UserHomePage.module.css'
import { UserSeriesTab } from './UserSeriesTab'
import { UserStoriesList } from './UserStoriesList'
import { UserWorksTab } from './UserWorksTab'
import { WishListPage } from './WishListPage'

interface UserHomePageProps {
  /** Whoever is to be shown: his name is enough. */
  model: { username?: string; nickname?: string }
  /** 1: the fifth tab of the main page. */
  from: number
  /** Whether that tab is the one on screen. */
  active?: boolean
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/userHomePage': UserHomePageProps
  }
}

/** The page of a user: for himself the way to all that is his. */
export function UserHomePage({ model, from, active }: UserHomePageProps) {
  const { username = '' } = model
  const isTab = from === 1
  const own = AppGlobals.currentUser
  const isOwn = username === own?.username
  const bloc = useOwned(() => new UserHomeBloc(username, isTab ? own : undefined))
  const load = () => bloc.add(new LoadEvent())

  useEvent(FollowChangedEvent, (event) => bloc.followed(event.username, event.isFollowed))
  useEvent(LikesReceivedEvent, () => isOwn && load())
  useBlocListener(profileRefreshBloc, () => isOwn && load())
  useEffect(() => {
    // Whoever looks at another photographer has not come by the link of the last one any more.
    if (!isTab && username !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  }, [isTab, username])
  // Others like and follow him meanwhile.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each time that the tab is shown
  useEffect(() => {
    if (active) load()
  }, [active])

  const { data } = useBlocState(bloc) as DataState
  const shown = (data as UserProfile | undefined) ?? UserProfile.of(model)
  return (
    <BlocPage
      bloc={bloc}
      buildTopBar={() => <UserTitleBar user={shown} isTab={isTab} />}
      emptyText="没有此用户"
      buildContent={(state) => {
        const user = (state as DataState).data as UserProfile
        return <UserHomeView user={user} isTab={isTab} onPulled={load} />
      }}
    />
  )
}

interface UserHomeViewProps {
  user: UserProfile
  isTab: boolean
  onPulled: () => void
}

function UserHomeView({ user, isTab, onPulled }: UserHomeViewProps) {
  const { username = '' } = user
  const scroller = useRef<HTMLDivElement>(null)
  const tabs = useTabs()
  const mode = isTab ? AppGlobals.currentUser?.localType : user.is_show_camerist
  // Its lists stay as they are when he becomes a photographer somewhere else.
  const [isPhotographer] = useState(mode === '1')
  const list = { username, scroller, onPulled }
  return (
    <CollapsingTabs
      isUnderBar
      tabs={tabs}
      scroller={scroller}
      header={
        <>
          <UserHomeHeader user={user} />
          {username === AppGlobals.currentUser?.username && (
            <TransferStatusView queue={UploadImageTaskManager.instance} types={nonOrderTypes} />
          )}
        </>
      }
      row={
        <RoundUnderlineTabIndicator
          tabs={tabs}
          titles={isPhotographer ? ['作品', '预约', '赞过'] : ['故事', '心愿', '赞过']}
          className={styles.tabs}
        />
      }
    >
      {isPhotographer ? <UserWorksTab {...list} /> : <UserStoriesList {...list} />}
      {isPhotographer ? <UserSeriesTab {...list} /> : <WishListPage {...list} />}
      <LikedListPage {...list} />
    </CollapsingTabs>
  )
}

function UserTitleBar({ user, isTab }: { user: UserProfile; isTab: boolean }) {
  const { username = '', nickname } = user
  const copy = async () => {
    if (await copyToClipboard(username)) showToast('复制Quovix ID成功')
  }
  const button = (label: string, icon: string, onTap: () => void): ReactNode => (
    <DebouncedTapArea data-small className={styles.button} aria-label={label} onTap={onTap}>
      <img src={icon} alt="" />
    </DebouncedTapArea>
  )
  const isPhotographer = AppGlobals.currentUser?.is_show_camerist === '1'
  const ownAction = isPhotographer ? (
    button('切换模式', AppImages.change, switchUserMode)
  ) : (
    <DebouncedTapArea data-small className={styles.certify} onTap={openCertification}>
      认证摄影师
    </DebouncedTapArea>
  )
  return (
    <TitleBar
      flat
      leading={isTab ? button('我的', AppImages.myAccount, showMineMenu) : undefined}
      title={
        <DebouncedTapArea className={styles.title} onTap={copy}>
          {nickname}
          <small>Quovix ID：{username}</small>
        </DebouncedTapArea>
      }
      actions={isTab ? ownAction : button('分享', AppImages.circleShareWhite, () => SharePanel.share(user))}
    />
  )
}

/*
 * Draws the top of a user page: the face with the score, the place, three numbers and a set of
 * actions. The numbers for fans and followed users open their lists, while the one for likes opens
 * a dialog. The actions depend on whose page it is: editing and settings for the own page,
 * following and chatting for another. The header keeps no state, so new numbers appear when the
 * parent passes a new user.
 */
import type { ReactNode } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { formatCount } from '@/core/formatCount'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { UserProfile } from '@/models/UserProfile'
import { chatWith } from '@/people/chatWith'
import { FollowButton } from '@/people/FollowButton'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { TitleSubtitleText } from '@/ui/rows/TitleSubtitleText'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { editProfile } from '@/user/profile/editProfile'
import styles from './UserHomeHeader.module.css'

/**
 * The dynamic import keeps the settings page out of the code loaded with this header; it is
 * fetched when LoadedPage calls this function.
 */
const loadSettings = () => import('@/user/settings/SettingsPage').then((file) => file.SettingsPage)

interface UserHomeHeaderProps {
  user: UserProfile
  isOwn: boolean
  /** Whether the page shows a photographer. On the own tab, a photographer may be in customer mode. */
  isPhotographer: boolean
}

/** Avatar, place and numbers of a user. With buttons to edit the own profile, or to follow another user and send a message. */
export function UserHomeHeader({ user, isOwn, isPhotographer }: UserHomeHeaderProps) {
  // The counts are strings and may be missing or empty, so the fallback to '0' uses || and not ??.
  // A score of 5 is shown as 5.0, a missing score as plain 0.
  const { username = '', nickname = '', photo_url, location, score, fans_cnt, focus_cnt, liked_cnt } = user
  // Goes before the captions for fans and followed users: 粉丝 on the own page, Ta的粉丝 on another.
  // The caption for likes is the same on both.
  const whose = isOwn ? '' : 'Ta的'
  return (
    <header className={styles.header}>
      <div className={styles.person}>
        <span className={styles.face}>
          <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_200} width={80} />
          <b>{score ? score.toFixed(1) : 0}</b>
        </span>
        <p>{location}</p>
      </div>
      <div className={styles.facts}>
        <div className={styles.counts}>
          <TitleSubtitleText
            title={fans_cnt || '0'}
            caption={`${whose}粉丝`}
            onTap={() => navigator.push(RouteTable.myFansPage, { username })}
          />
          <TitleSubtitleText
            title={focus_cnt || '0'}
            caption={`${whose}关注`}
            onTap={() => navigator.push(RouteTable.myFocusPage, { username })}
          />
          <TitleSubtitleText
            title={formatCount(liked_cnt)}
            caption="获赞"
            onTap={() => AlertDialogs.showLikesTotal(nickname, liked_cnt || '0')}
          />
        </div>
        <div className={styles.actions}>
          {isOwn ? <OwnActions isPhotographer={isPhotographer} /> : <OtherActions user={user} />}
        </div>
      </div>
    </header>
  )
}

/**
 * Both buttons pass on the mode that the page shows, not what the user is registered as: a
 * photographer in customer mode gets the customer's profile form and a settings status of '0'.
 */
const OwnActions = ({ isPhotographer }: { isPhotographer: boolean }): ReactNode => (
  <>
    <PillButton outlined width={150} height={28} color={colors.secondary} onTap={() => editProfile(isPhotographer)}>
      编辑个人资料
    </PillButton>
    <DebouncedTapArea
      data-small
      aria-label="系统设置"
      onTap={() => navigator.pushPage(<LoadedPage load={loadSettings} args={{ status: isPhotographer ? '1' : '0' }} />)}
    >
      <img src={AppImages.systemSetting} alt="" />
    </DebouncedTapArea>
  </>
)

/**
 * The chat opens from the callback of requireLogin, because a guest can see this page too.
 * FollowButton gets the user as it is, without such a wrapper here.
 */
const OtherActions = ({ user }: { user: UserProfile }): ReactNode => (
  <>
    <FollowButton user={user} look="page" />
    <DebouncedTapArea data-small aria-label="发消息" onTap={() => requireLogin(() => chatWith(user))}>
      <img src={AppImages.cameristMessage} alt="" />
    </DebouncedTapArea>
  </>
)

/*
 * Builds the bar above a user's page: name and id in the middle, at most one action at the end,
 * and a menu button at the start for the own tab. The `action` prop alone decides the layout;
 * nothing here checks whether `user` is the signed-in one.
 */
import type { ReactNode } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { openCertification } from '@/camerist/openCertification'
import type { UserProfile } from '@/models/UserProfile'
import { SharePanel } from '@/share/SharePanel'
import { AppImages } from '@/ui/AppImages'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { copyUserId } from '@/user/profile/copyUserId'
import { showMineMenu } from './MineMenu'
import { switchUserMode } from './switchUserMode'
import styles from './UserTitleBar.module.css'

/**
 * `label` is the button's only accessible name, because the image has an empty `alt`.
 */
const button = (label: string, icon: string, onTap: () => void) => (
  <DebouncedTapArea data-small className={styles.button} aria-label={label} onTap={onTap}>
    <img src={icon} alt="" />
  </DebouncedTapArea>
)

interface UserTitleBarProps {
  user: UserProfile
  /** The button at the end of the bar. `changeMode` and `certify` are for the own tab, whose bar also has the menu. */
  action?: 'share' | 'changeMode' | 'certify'
}

/** The top bar of a user's page, with name and id. */
export function UserTitleBar({ user, action }: UserTitleBarProps) {
  const { username = '', nickname } = user
  // The record must have an entry for each value of `action`, so a new value does not compile
  // until it gets a button. Sharing goes through `requireLogin`; the other two run directly.
  const actions: Record<NonNullable<typeof action>, ReactNode> = {
    share: button('分享', AppImages.share, () => requireLogin(() => SharePanel.share(user))),
    changeMode: button('切换模式', AppImages.change, switchUserMode),
    certify: (
      <DebouncedTapArea data-small className={styles.certify} onTap={openCertification}>
        认证摄影师
      </DebouncedTapArea>
    ),
  }
  // With 'share', or with no action at all, the start of the bar gets no menu button.
  const isTab = action === 'changeMode' || action === 'certify'
  return (
    <TitleBar
      flat
      leading={isTab ? button('菜单', AppImages.myAccount, showMineMenu) : undefined}
      title={
        <DebouncedTapArea className={styles.title} onTap={() => copyUserId(username)}>
          {nickname}
          <small>Quovix ID：{username}</small>
        </DebouncedTapArea>
      }
      actions={action && actions[action]}
    />
  )
}

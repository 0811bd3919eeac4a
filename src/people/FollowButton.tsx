import { AppGlobals } from '@/models/AppGlobals'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { type Followed, toggleFollow } from './toggleFollow'

interface FollowButtonProps {
  user: Followed
  /** In lists of people, where it is what the row is for, and on his own page. */
  large?: boolean
  /** What it says once he is followed. */
  followedText?: string
}

/** Follows a user, or no longer. Nobody is offered to follow himself. The list around it keeps the flag true. */
export function FollowButton({ user, large = false, followedText = '已关注' }: FollowButtonProps) {
  if (user.username === AppGlobals.currentUser?.username) return null
  const isFollowed = user.do_focus === '1'
  const size = large ? { width: 70, height: 30 } : { width: 56, height: 24 }
  return (
    <PillButton
      {...size}
      outlined={!large}
      size={11}
      color={isFollowed ? colors.secondary : colors.main}
      onTap={() => toggleFollow(user)}
    >
      {isFollowed ? followedText : '关注'}
    </PillButton>
  )
}

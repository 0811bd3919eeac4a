import { AppGlobals } from '@/models/AppGlobals'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { type Followed, toggleFollow } from './toggleFollow'

interface FollowButtonProps {
  user: Followed
  /** In lists of people, where it is what the row is for, and on his own page. */
  large?: boolean
  /** Within a notice. */
  small?: boolean
  /** What it says once he is followed. */
  followedText?: string
  /** Called with each tap, whatever becomes of it. */
  onTap?: () => void
}

const looks = {
  large: { width: 70, height: 30, size: 11 },
  usual: { width: 56, height: 24, size: 11 },
  small: { width: 40, height: 20, size: 9 },
}

/** Follows a user, or no longer. Nobody is offered to follow himself. The list around it keeps the flag true. */
export function FollowButton({
  user,
  large = false,
  small = false,
  followedText = '已关注',
  onTap,
}: FollowButtonProps) {
  if (user.username === AppGlobals.currentUser?.username) return null
  const isFollowed = user.do_focus === '1'
  const look = large ? looks.large : small ? looks.small : looks.usual
  const tap = () => {
    onTap?.()
    return toggleFollow(user)
  }
  return (
    <PillButton {...look} outlined={!large} color={isFollowed ? colors.secondary : colors.main} onTap={tap}>
      {isFollowed ? followedText : '关注'}
    </PillButton>
  )
}

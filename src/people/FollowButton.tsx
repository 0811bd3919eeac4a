import { AppGlobals } from '@/models/AppGlobals'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { type Followed, toggleFollow } from './toggleFollow'

interface FollowButtonProps {
  user: Followed
  /** row: in lists of people, where it is what the row is for. page: on the user's own page. entry: on the page of what he wrote. small: in a notice or a ranking. */
  look?: keyof typeof looks
  /** What it says once he is followed. */
  followedText?: string
  /** Called with each tap, whatever becomes of it. */
  onTap?: () => void
}

const looks = {
  usual: { width: 56, height: 24, size: 11, outlined: true },
  row: { width: 70, height: 30, size: 11 },
  page: { width: 50, height: 28, size: 14 },
  entry: { width: 56, height: 24, size: 11 },
  small: { width: 40, height: 20, size: 9, outlined: true },
}

/** Follows a user, or no longer. Nobody is offered to follow himself. The list around it keeps the flag true. */
export function FollowButton({ user, look = 'usual', followedText = '已关注', onTap }: FollowButtonProps) {
  if (user.username === AppGlobals.currentUser?.username) return null
  const isFollowed = user.do_focus === '1'
  const tap = () => {
    onTap?.()
    return toggleFollow(user)
  }
  return (
    <PillButton {...looks[look]} color={isFollowed ? colors.secondary : colors.main} onTap={tap}>
      {isFollowed ? followedText : '关注'}
    </PillButton>
  )
}

import { AppGlobals } from '@/models/AppGlobals'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { type Followed, toggleFollow } from './toggleFollow'

interface FollowButtonProps {
  user: Followed
  /** `row`: in lists of followers. `page`: on the user's own page. `entry`: on the page of an entry. `small`: in a notice or a ranking. */
  look?: keyof typeof looks
  /** The label once the user is followed. */
  followedText?: string
  /** Called with each tap, even if the request fails. */
  onTap?: () => void
}

const looks = {
  usual: { width: 56, height: 24, size: 11, outlined: true },
  row: { width: 70, height: 30, size: 11 },
  page: { width: 50, height: 28, size: 14 },
  entry: { width: 56, height: 24, size: 11 },
  small: { width: 40, height: 20, size: 9, outlined: true },
}

/** Follows or unfollows a user. Hidden for the signed-in user. The list or page around it keeps `do_focus` up to date. */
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

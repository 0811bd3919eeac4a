import { AppGlobals } from '@/models/AppGlobals'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { type Followed, toggleFollow } from './toggleFollow'

/** Follows a user, or no longer. Nobody is offered to follow himself. The list around it keeps the flag true. */
export function FollowButton({ user }: { user: Followed }) {
  if (user.username === AppGlobals.currentUser?.username) return null
  const isFollowed = user.do_focus === '1'
  return (
    <PillButton
      outlined
      width={56}
      height={24}
      size={11}
      color={isFollowed ? colors.secondary : colors.main}
      onTap={() => toggleFollow(user)}
    >
      {isFollowed ? '已关注' : '关注'}
    </PillButton>
  )
}

import { FollowChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { useRedraw } from '@/core/useRedraw'
import type { Followed } from './toggleFollow'

/** Updates and redraws the view of a user, or of an entry, when the user or the author is followed or unfollowed. */
export function useFollowed(user: Followed) {
  const redraw = useRedraw()
  useEvent(FollowChangedEvent, ({ username, isFollowed }) => {
    if (username !== user.username) return
    user.do_focus = isFollowed ? '1' : '0'
    redraw()
  })
}

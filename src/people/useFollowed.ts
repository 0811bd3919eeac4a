import { FollowChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { useRedraw } from '@/core/useRedraw'
import type { Followed } from './toggleFollow'

/** Redraws the view of an entry, or of a person, whenever he is followed, or no longer. */
export function useFollowed(user: Followed) {
  const redraw = useRedraw()
  useEvent(FollowChangedEvent, ({ username, isFollowed }) => {
    if (username !== user.username) return
    user.do_focus = isFollowed ? '1' : '0'
    redraw()
  })
}

import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { FollowChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import type { Followed } from './toggleFollow'

/** Updates the follow buttons of a list when a user is followed or unfollowed anywhere in the app. */
export function useFollowedList<Entry extends Followed>(list: PagedListBloc<Entry>) {
  useEvent(FollowChangedEvent, ({ username, isFollowed }) =>
    list.change((entries) => {
      const concerned = entries.filter((entry) => entry.username === username)
      for (const entry of concerned) entry.do_focus = isFollowed ? '1' : '0'
      return concerned.length > 0 ? entries : undefined
    }),
  )
}

import { requireLogin } from '@/auth/requireLogin'
import { AppLogger } from '@/core/AppLogger'
import { AppBloc, type BlocEvent, type BlocStateBase } from '@/core/bloc/AppBloc'
import { ListQueryEvent } from '@/core/bloc/events'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { EmptyState, ListState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { oneAtATime } from '@/core/oneAtATime'
import { AppGlobals } from '@/models/AppGlobals'
import { HomeApi } from './HomeApi'

/** A user as lists and cards know him: whoever wrote an entry, or is the entry himself. */
export interface Followed {
  username?: string
  nickname?: string
  photo?: string
  /** The same in a `UserProfile`. */
  photo_url?: string
  /** "1": the signed-in user follows him. */
  do_focus?: string
}

/** The chats have to know, too. Their tables are loaded after the first screen, and nobody waits for them here. */
async function tellChats(user: Followed, isFollowed: boolean) {
  try {
    const { storeFollow } = await import('@/im/database/storeFollow')
    const { username = '', nickname, photo_url, photo = photo_url } = user
    await storeFollow({ username, nickname, photo }, isFollowed)
  } catch (error) {
    AppLogger.error(error, 'FollowBloc')
  }
}

/**
 * Follows and unfollows users, for the whole app. After the server's yes a `ListState` tells the user name (`value`) and
 * what holds from then on (`extra`: 1 followed, 0 not).
 */
export class FollowBloc extends AppBloc {
  private sequence = 0

  constructor(private readonly api = new HomeApi()) {
    super(new EmptyState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ListQueryEvent)) return
    const user = event.value as Followed
    if (!(await this.api.postMyFocus(user.username ?? ''))) return
    yield new ListState({ value: user.username, extra: event.number, sequence: this.sequence++ })
    tellChats(user, event.number === 1)
  }
}

/** The app's one holder; `src/app` makes it. */
export const followBloc = () => AppGlobals.followBloc as FollowBloc

const runFollow = oneAtATime()

/** A tap on a follow button. A guest gets to the login instead. */
export const toggleFollow = (user: Followed) =>
  requireLogin(() =>
    runFollow(() => followBloc().add(new ListQueryEvent({ value: user, number: user.do_focus === '1' ? 0 : 1 }))),
  )

/**
 * Writes a change told by `FollowBloc` into the records that show it. The flag is set to what holds, not turned over: two
 * lists may share a record.
 */
export function markFollowed(users: readonly Followed[], state: BlocStateBase): boolean {
  if (!(state instanceof ListState)) return false
  const concerned = users.filter((user) => user.username === state.value)
  for (const user of concerned) user.do_focus = state.extra === 1 ? '1' : '0'
  return concerned.length > 0
}

/** Keeps the follow buttons of a list true, wherever somebody was followed. */
export function useFollowedList<Entry extends Followed>(list: PagedListBloc<Entry>) {
  useBlocListener(followBloc(), (state) => {
    list.change((entries) => (markFollowed(entries, state) ? entries : undefined))
  })
}

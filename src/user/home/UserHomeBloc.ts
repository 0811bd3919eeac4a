import { RecordBloc } from '@/core/bloc/RecordBloc'
import { UserProfile } from '@/models/UserProfile'
import { UserApi } from '@/people/UserApi'

/** The user whose page is open. Kept apart from the signed-in user: a newly approved photographer has to read the approval first. */
export class UserHomeBloc extends RecordBloc<UserProfile> {
  constructor(username: string, known?: UserProfile) {
    super(() => UserApi.fetchUserCenter(username))
    if (known) this.show(known)
  }

  change(part: Partial<UserProfile>) {
    if (this.data) this.show(UserProfile.of({ ...this.data, ...part }))
    // Nothing is loaded yet. Load again, because the pending answer may be older than the change.
    else this.load()
  }

  /** The signed-in user has followed or unfollowed this user. */
  follow(isFollowed: boolean) {
    const { do_focus, fans_cnt } = this.data ?? {}
    if ((do_focus === '1') === isFollowed) return
    const fans = (Number(fans_cnt) || 0) + (isFollowed ? 1 : -1)
    this.change({ do_focus: isFollowed ? '1' : '0', fans_cnt: String(Math.max(0, fans)) })
  }
}

import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { DataState, InitialState, ResultState, TripleState } from '@/core/bloc/states'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { UserApi } from '@/user/profile/UserApi'

const add = (count: string | undefined, change: number) => String(Math.max(0, (Number(count) || 0) + change))

/**
 * The user on show, in the `data` of a `DataState`. A `LoadEvent` asks for him anew; what stands there stays when that fails.
 * He is nobody's current user: a newly approved photographer has to read that first.
 */
export class UserHomeBloc extends AppBloc {
  private sequence = 0

  constructor(
    private readonly username: string,
    known?: UserProfile,
  ) {
    super(known ? new DataState({ data: known }) : new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof UpdateEvent) {
      const { data } = this.state as DataState
      if (data) yield this.show(UserProfile.of({ ...(data as UserProfile), ...(event.value as Partial<UserProfile>) }))
    }
    if (!(event instanceof LoadEvent)) return
    const found = await UserApi.fetchUserCenter(this.username)
    if (found === 'gone') yield new ResultState({ empty: true })
    else if (found) yield this.show(found)
    else if (!(this.state instanceof DataState)) {
      yield new TripleState({ message: '加载失败', sequence: this.sequence++ })
    }
  }

  /** The signed-in user follows somebody, or no longer. */
  followed(username: string, isFollowed: boolean) {
    const { data } = this.state as DataState
    if (!(data instanceof UserProfile)) return
    const change = isFollowed ? 1 : -1
    const isShown = username === this.username
    if (isShown && (data.do_focus === '1') !== isFollowed) {
      this.add(new UpdateEvent({ value: { do_focus: isFollowed ? '1' : '0', fans_cnt: add(data.fans_cnt, change) } }))
    }
    if (this.username === AppGlobals.currentUser?.username) {
      this.add(new UpdateEvent({ value: { focus_cnt: add(data.focus_cnt, change) } }))
    }
  }

  private show(data: UserProfile) {
    return new DataState({ data, sequence: this.sequence++ })
  }
}

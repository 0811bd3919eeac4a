import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent } from '@/core/bloc/events'
import { DataState, InitialState, ResultState, TripleState } from '@/core/bloc/states'
import { UserProfile } from '@/models/UserProfile'
import { UserApi } from '@/people/UserApi'

/**
 * The user on show, in the `data` of a `DataState`. A `LoadEvent` asks for him anew; what stands there stays when that fails.
 * He is nobody's current user: a newly approved photographer has to read that first.
 */
export class UserHomeBloc extends AppBloc {
  private sequence = 0
  private changes = 0

  constructor(
    private readonly username: string,
    known?: UserProfile,
  ) {
    super(known ? new DataState({ data: known }) : new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof LoadEvent)) return
    const found = await this.fetch()
    if (found === 'gone') yield new ResultState({ empty: true })
    else if (found) yield this.show(found)
    else if (!this.user) yield new TripleState({ message: '加载失败', sequence: this.sequence++ })
  }

  /** Shows at once, whatever is on its way. */
  change(part: Partial<UserProfile>) {
    this.changes++
    if (this.user) this.emit(this.show(UserProfile.of({ ...this.user, ...part })))
  }

  /** The signed-in user follows him, or no longer. */
  follow(isFollowed: boolean) {
    const { do_focus, fans_cnt } = this.user ?? {}
    if ((do_focus === '1') === isFollowed) return
    const fans = (Number(fans_cnt) || 0) + (isFollowed ? 1 : -1)
    this.change({ do_focus: isFollowed ? '1' : '0', fans_cnt: String(Math.max(0, fans)) })
  }

  /** The server may have answered before it knew what was changed here: then it is asked once more. */
  private async fetch(): ReturnType<typeof UserApi.fetchUserCenter> {
    const before = this.changes
    const found = await UserApi.fetchUserCenter(this.username)
    return found && before !== this.changes ? this.fetch() : found
  }

  private get user(): UserProfile | undefined {
    const { data } = this.state as DataState
    return data instanceof UserProfile ? data : undefined
  }

  private show(data: UserProfile) {
    return new DataState({ data, sequence: this.sequence++ })
  }
}

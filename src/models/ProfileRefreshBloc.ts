/*
 * Answers refresh and load events with states that carry no profile, only a running number and,
 * for `LoadEvent`, the key. One shared instance serves the app.
 */
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, LoadMoreEvent, RefreshEvent } from '@/core/bloc/events'
import { DataState, InitialState } from '@/core/bloc/states'

/** Tells views of the signed-in user to read `AppGlobals.currentUser` again. */
class ProfileRefreshBloc extends AppBloc {
  /**
   * Grows with each data state, so two equal events still give different data: 0, then 1.
   */
  private sequence = 0

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof RefreshEvent) yield new InitialState()
    if (event instanceof LoadMoreEvent) yield new DataState({ sequence: this.sequence++ })
    if (event instanceof LoadEvent) yield new DataState({ data: event.key, sequence: this.sequence++ })
  }
}

export const profileRefreshBloc = new ProfileRefreshBloc()

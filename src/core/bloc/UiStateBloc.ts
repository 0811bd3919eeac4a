import { AppBloc, type BlocEvent } from './AppBloc'
import { ListUpdateEvent, SubmitEvent, ValueEvent } from './events'
import { InitialState, ListState } from './states'

/** What has happened to the value that a `UiStateBloc` passes on. */
export enum UiStateKind {
  removed,
  chosen,
  /** The value is a whole list. */
  replaced,
}

/**
 * Passes a value from one part of a screen to another: a `ValueEvent` tells that it was chosen, a `SubmitEvent` that it
 * was taken away. The kind stands in the state's `extra`. Every event is told, also one that repeats the last.
 */
export class UiStateBloc extends AppBloc {
  private sequence = 0

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof ValueEvent) yield this.tell(UiStateKind.chosen, event.value)
    if (event instanceof SubmitEvent) yield this.tell(UiStateKind.removed, event.value)
    if (event instanceof ListUpdateEvent) yield this.tell(UiStateKind.replaced, event.list)
  }

  private tell(kind: UiStateKind, value: unknown) {
    return new ListState({ value, extra: kind, sequence: this.sequence++ })
  }
}

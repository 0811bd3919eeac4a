import { AppBloc, type BlocEvent } from './AppBloc'
import { ToggleEvent } from './events'
import { IndexedValueState, IndexState } from './states'

/** Something that is on or off: `IndexedValueState` is on, anything else is off. */
export class ActionStatusBloc extends AppBloc {
  constructor() {
    super(new IndexState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ToggleEvent)) return
    const slots = { index: event.number, value: event.value }
    yield event.on ? new IndexedValueState(slots) : new IndexState(slots)
  }
}

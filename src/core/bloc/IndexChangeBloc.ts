import { AppBloc, type BlocEvent } from './AppBloc'
import { LoadEvent, UpdateEvent } from './events'
import { IndexedValueState, InitialState, ProgressState } from './states'

/**
 * The present index and value of a component: a tab, a badge, a mark, a progress. Every event is told, also one that
 * repeats the last.
 */
export class IndexChangeBloc extends AppBloc {
  private count = 0

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof UpdateEvent) {
      const { index, value } = event
      yield new IndexedValueState({ index, value, sequence: ++this.count })
    }
    if (event instanceof LoadEvent) {
      const { text, key, number } = event
      yield new ProgressState({ text, value: key, number, sequence: ++this.count })
    }
  }
}

import { AppBloc, type BlocEvent } from './AppBloc'
import { LoadEvent } from './events'
import { DataState, InitialState, ResultState, TripleState } from './states'

/**
 * One record, in the `data` of a `DataState`. A `LoadEvent` loads it by its key; nothing comes of a request that failed, and
 * `null` when there is no such record.
 */
export class RecordBloc<Key = void> extends AppBloc {
  private sequence = 0

  constructor(private readonly fetch: (key: Key) => Promise<object | null | undefined>) {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof LoadEvent)) return
    const data = await this.fetch(event.key)
    const sequence = this.sequence++
    if (data === null) yield new ResultState({ empty: true })
    else yield data ? new DataState({ data, sequence }) : new TripleState({ message: '加载失败', sequence })
  }
}

import { AppBloc, type BlocEvent } from './AppBloc'
import { LoadEvent } from './events'
import { DataState, InitialState, ResultState, TripleState } from './states'

const replaced = Symbol('replaced')

/**
 * One record, in the `data` of a `DataState`. A `LoadEvent` loads it by its key; nothing comes of a request that failed, and
 * `null` when there is no such record.
 *
 * A `LoadEvent` takes the place of the one before: nobody waits for an answer that he no longer wants.
 */
export class RecordBloc<Key = void> extends AppBloc {
  private sequence = 0
  private latest: BlocEvent | undefined
  private replace = () => {}

  constructor(
    private readonly fetch: (key: Key) => Promise<object | null | undefined>,
    /** Why the last request failed, where somebody knows. */
    private readonly failure: () => string | undefined = () => undefined,
  ) {
    super(new InitialState())
  }

  override add(event: BlocEvent) {
    if (event instanceof LoadEvent) {
      this.latest = event
      this.replace()
    }
    return super.add(event)
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof LoadEvent) || event !== this.latest) return
    const replacement = new Promise<typeof replaced>((resolve) => {
      this.replace = () => resolve(replaced)
    })
    const data = await Promise.race([this.fetch(event.key), replacement])
    if (data === replaced) return
    const sequence = this.sequence++
    if (data === null) yield new ResultState({ empty: true })
    else if (data) yield new DataState({ data, sequence })
    else yield new TripleState({ message: this.failure() ?? '加载失败', sequence })
  }
}

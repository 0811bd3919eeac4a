import { LoadingBloc } from './LoadingBloc'
import { sameContent } from './sameContent'
import { DataState, InitialState, isLoading, ResultState, TripleState } from './states'

/**
 * The state holder of one record, which is loaded by its key. `fetch` gives `undefined` when the request failed, and `null` when
 * there is no such record.
 *
 * States: a `DataState` with the record, a `ResultState` when there is none, a `TripleState` when the load failed.
 */
export class RecordBloc<Data extends object, Key = void> extends LoadingBloc<{ key: Key }> {
  private shown: Data | undefined
  private key: unknown

  constructor(
    private readonly fetch: (key: Key) => Promise<Data | null | undefined>,
    /** Why the last request failed, if that is known. */
    private readonly failure: () => string | undefined = () => undefined,
  ) {
    super()
  }

  /** The record. It stays while the same key loads again, also when that fails. */
  get data(): Data | undefined {
    return this.shown
  }

  protected get hasContent(): boolean {
    return this.shown !== undefined
  }

  /** Shows a change made on this phone at once. A running load may bring the state before it, so it starts again. */
  show(data: Data) {
    this.take(data)
    if (this.awaited) this.begin({ ...this.awaited })
  }

  load(key: Key) {
    if (!sameContent([this.key], [key])) {
      // The record of another key must not stay, even if this load fails.
      this.shown = undefined
      if (!isLoading(this.state)) this.emit(new InitialState())
    }
    this.key = key
    this.begin({ key })
    return this.settled()
  }

  protected async search(load: { key: Key }) {
    const data = await this.fetch(load.key)
    if (!this.stillCounts(load, data)) return
    if (data === undefined) return this.fail()
    if (data) return this.take(data)
    this.shown = undefined
    this.emit(new ResultState())
  }

  /** Shows what an answer has brought. */
  protected take(data: Data) {
    this.shown = data
    this.emit(new DataState({ data }))
  }

  protected fail() {
    this.emit(new TripleState({ message: this.failure() ?? '加载失败' }))
  }
}

import { LoadingBloc } from './LoadingBloc'
import { sameContent } from './sameContent'
import { DataState, InitialState, isLoading, ResultState, TripleState } from './states'

/**
 * The one holder of a record. It is loaded by its key; nothing comes of a request that failed, and `null` when there is
 * no such record.
 *
 * It tells a `DataState` with the record, a `ResultState` when there is none, a `TripleState` for a load that failed.
 */
export class RecordBloc<Data extends object, Key = void> extends LoadingBloc<{ key: Key }> {
  private shown: Data | undefined
  private key: unknown

  constructor(
    private readonly fetch: (key: Key) => Promise<Data | null | undefined>,
    /** Why the last request failed, where somebody knows. */
    private readonly failure: () => string | undefined = () => undefined,
  ) {
    super()
  }

  /** It stays while it is loaded anew, and when that fails. */
  get data(): Data | undefined {
    return this.shown
  }

  /** A change that was made here shows at once. An answer on its way may be older than that: then the server is asked once more. */
  show(data: Data) {
    this.shown = data
    this.emit(new DataState({ data }))
    if (this.awaited) this.begin({ ...this.awaited })
  }

  load(key: Key) {
    if (!sameContent([this.key], [key])) {
      // What has answered another question goes, whatever comes of this one.
      this.shown = undefined
      if (!isLoading(this.state)) this.emit(new InitialState())
    }
    this.key = key
    this.begin({ key })
    return this.settled()
  }

  protected async search(load: { key: Key }) {
    const data = await this.fetch(load.key)
    if (this.awaited !== load) return
    if (data === undefined) return this.fail()
    this.shown = data ?? undefined
    if (data) this.emit(new DataState({ data }))
    else this.emit(new ResultState())
  }

  protected fail() {
    this.emit(new TripleState({ message: this.failure() ?? '加载失败' }))
  }
}

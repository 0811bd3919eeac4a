import { AppBloc, type BlocEvent, type BlocStateBase } from './AppBloc'
import { DataEvent, LoadEvent, LoadMoreEvent, RefreshEvent } from './events'
import { sameContent } from './sameContent'
import { DataState, FlagState, InitialState, QVPageEvent, ResultState, TripleState } from './states'

/** One page as the server sent it. */
export interface ListPage<Entry> {
  entries: Entry[]
  /** How many the server sent, before unreadable ones were dropped: none means that the list has ended. */
  count: number
}

/** Where the pages come from: an area's `PagedApi`. Nothing means that the request failed. */
export interface PageSource<Entry> {
  refreshList(path: string, params?: unknown): Promise<ListPage<Entry> | undefined>
  /** `gone`: so many entries have left the list since the last page. What follows has moved up by as many. */
  loadMoreList(path: string, params?: unknown, gone?: number): Promise<ListPage<Entry> | undefined>
}

export interface PagedListOptions<Entry> {
  /** An entry whose id is in the list already is not added again: the server's list grows between two pages. */
  idOf?: (entry: Entry) => unknown
  /** Entries for which it fails are left out. */
  keep?: (entry: Entry, params: unknown) => boolean
  /** Tells entries that are still shown, but no longer in the server's list. */
  isGone?: (entry: Entry) => boolean
  /** Makes the shown list from the loaded entries, for rows of the page's own. */
  arrange?: (entries: Entry[], params: unknown) => unknown[] | Promise<unknown[]>
  /** Why a load has just failed, where that can be told. */
  failure?: () => string | undefined
}

/** So many pages are searched for a first entry. A server that knows no pages would be asked for ever. */
const furthestLook = 10

/** Nothing means that there is nothing new to show. */
type Change<Entry> = (entries: Entry[]) => Entry[] | undefined

/**
 * The one holder of a paged list. `LoadEvent` loads the first page for its key, `LoadMoreEvent` the next one,
 * `RefreshEvent` only takes the present list off the screen.
 *
 * It tells a `DataState` with the whole list, a `ResultState` for an empty one, a `TripleState` for a page that failed.
 */
export class PagedListBloc<Entry> extends AppBloc {
  private entries: Entry[] = []
  private params: unknown
  /** Entries taken out since the last page came. */
  private gone = 0
  private sequence = 0

  constructor(
    private readonly source: PageSource<Entry>,
    private readonly path: string,
    private readonly options: PagedListOptions<Entry> = {},
  ) {
    super(new InitialState())
  }

  /** Takes an entry out of the list. */
  drop(entry: Entry) {
    return this.change((entries) => entries.filter((other) => other !== entry))
  }

  insert(entry: Entry, place = 0) {
    return this.change((entries) => entries.toSpliced(place, 0, entry))
  }

  replace(entry: Entry, next: Entry) {
    return this.change((entries) => entries.map((other) => (other === entry ? next : other)))
  }

  /** Any other change of the list or of its records. In turn with the loads, so that no page gets lost between. */
  change(change: Change<Entry>) {
    return this.add(new DataEvent({ value: change }))
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof RefreshEvent) yield new FlagState()
    if (event instanceof LoadEvent) {
      // Entries that answered another question go, whatever comes of this one.
      if (!sameContent([this.params], [event.key])) this.entries = []
      this.params = event.key
      yield await this.loadFirst()
    }
    if (event instanceof LoadMoreEvent) yield await this.loadNext()
    if (event instanceof DataEvent) {
      const before = this.entries.length
      const changed = (event.value as Change<Entry>)(this.entries)
      // Nothing to tell, either: perhaps the list has not even been loaded.
      if (!changed || before + changed.length === 0) return
      this.entries = changed
      this.gone += Math.max(0, before - changed.length)
      yield await this.show()
    }
  }

  private async loadFirst() {
    let page = await this.source.refreshList(this.path, this.params)
    let entries = this.select([], page?.entries ?? [])
    // A page whose entries were all sorted out is no empty list: there may be more behind it.
    for (let pages = 1; page && page.count > 0 && entries.length === 0 && pages < furthestLook; pages++) {
      page = await this.source.loadMoreList(this.path, this.params)
      entries = this.select([], page?.entries ?? [])
    }
    if (!page) return this.failed(QVPageEvent.refresh)
    this.entries = entries
    this.gone = 0
    return this.show(QVPageEvent.refresh, page.count)
  }

  private async loadNext(): Promise<BlocStateBase> {
    const { idOf, isGone = () => false } = this.options
    // A page that begins earlier brings some entries again: without ids nobody would know them.
    const gone = idOf ? this.gone + this.entries.filter(isGone).length : 0
    const page = await this.source.loadMoreList(this.path, this.params, gone)
    if (!page) return this.failed(QVPageEvent.loadMore)
    this.gone = 0
    const before = this.entries.length
    this.entries = this.select(this.entries, page.entries)
    if (gone > 0 && page.count > 0 && this.entries.length === before) return this.loadNext()
    return this.show(QVPageEvent.loadMore, page.count)
  }

  private select(present: Entry[], next: Entry[]): Entry[] {
    const { keep = () => true, idOf = (entry: Entry) => entry } = this.options
    const known = new Set(present.map(idOf))
    const added = next.filter((entry) => {
      if (known.has(idOf(entry)) || !keep(entry, this.params)) return false
      known.add(idOf(entry))
      return true
    })
    return [...present, ...added]
  }

  /** A change between the loads is no page event. */
  private async show(pageEvent?: QVPageEvent, count?: number) {
    const arranged = await this.options.arrange?.([...this.entries], this.params)
    const list = arranged ?? [...this.entries]
    if (list.length === 0) return new ResultState({ pageEvent, empty: true })
    return new DataState({ count, pageEvent, list, sequence: this.sequence++ })
  }

  private failed(pageEvent: QVPageEvent) {
    return new TripleState({ message: this.options.failure?.() ?? '加载失败', pageEvent, sequence: this.sequence++ })
  }
}

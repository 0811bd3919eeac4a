import { LoadingBloc } from './LoadingBloc'
import { sameContent } from './sameContent'
import { DataState, InitialState, isLoading, QVPageEvent, ResultState, TripleState } from './states'

export interface ListPage<Entry> {
  entries: Entry[]
  /** Whether another page may follow. */
  hasMore: boolean
  /**
   * For a next page that was asked for by its place: whether it begins with what the page before has ended with. Where it then
   * does not, entries have left the list, and others moved up.
   */
  overlaps?: boolean | undefined
}

/** Where the pages come from: an area's `PagedApi`. */
export interface PageSource<Entry> {
  /** Pages count from 1. Nothing comes back when the request failed. */
  fetchPage(path: string, page: number, params: unknown): Promise<ListPage<Entry> | undefined>
}

export interface PagedListOptions<Entry> {
  /** Two entries with one id are the same, also as two records. Without it nobody could tell what a page brings again. */
  idOf: (entry: Entry) => unknown
  /** Entries for which it fails are left out. */
  keep?: (entry: Entry, params: unknown) => boolean
  /** Makes the shown list from the loaded entries, for rows of the page's own. */
  arrange?: (entries: Entry[], params: unknown) => unknown[]
  /** Why a load has just failed, where that can be told. */
  failure?: () => string | undefined
  /** An entry that is read again keeps its row, though it is another record now: a finger may be on it. */
  keepsRows?: boolean
}

/** So many pages are searched for what comes next. */
const furthestLook = 10

/** Nothing means that there is nothing new to show. */
type Change<Entry> = (entries: Entry[]) => Entry[] | undefined

/** Pages on their way. */
interface Load<Entry> {
  pageEvent: QVPageEvent
  /** What was changed meanwhile: the server may have answered before it knew. */
  changes: Change<Entry>[]
}

/**
 * The one holder of a paged list. `load` brings the first page for its key, `loadMore` the next one.
 *
 * It tells a `DataState` with the whole list, a `ResultState` for an empty one, a `TripleState` for a page that failed.
 *
 * Nothing waits for a page that hangs. A change shows at once, and is made again in what arrives later.
 */
export class PagedListBloc<Entry> extends LoadingBloc<Load<Entry>> {
  private entries: Entry[] = []
  private params: unknown
  private nextPage = 1
  private hasMore = false
  /** Since the last page, by a change here: on the server, others may have moved up into pages that are loaded already. */
  private hasChanged = false
  /** The ids of all that the pages have brought, shown or not. */
  private seen = new Set<unknown>()

  constructor(
    private readonly source: PageSource<Entry>,
    private readonly path: string,
    private readonly options: PagedListOptions<Entry>,
  ) {
    super()
  }

  /** Tells rows apart. Without it, each belongs to its record. */
  get keyOf(): ((entry: Entry) => string) | undefined {
    const { keepsRows, idOf } = this.options
    return keepsRows ? (entry) => String(idOf(entry)) : undefined
  }

  /** All that is there, also when it could not be loaded anew. */
  get loaded(): Entry[] {
    return this.entries
  }

  /** Takes an entry out of the list. */
  drop(entry: Entry) {
    this.change((entries) => entries.filter((other) => !this.isSame(other, entry)))
  }

  /** Puts an entry in front. One that is there already moves, with its own record: that may be newer. */
  insert(entry: Entry) {
    this.change((entries) => {
      const present = entries.find((other) => this.isSame(other, entry)) ?? entry
      return [present, ...entries.filter((other) => other !== present)]
    })
  }

  /** Takes only what has changed of an entry: the rest of its record may be newer than what the caller has. */
  amend(id: unknown, part: Partial<Entry>) {
    this.change((entries) => {
      const entry = entries.find((other) => this.options.idOf(other) === id)
      if (!entry) return undefined
      Object.assign(entry, part)
      return entries
    })
  }

  /**
   * Any other change of the list or of its records. It is made again in a page that is on its way: so it finds entries by
   * their ids, not their places, and sets what holds from now on instead of turning it over.
   */
  change(change: Change<Entry>) {
    const before = this.entries.length
    // Behind the first spinner there is nothing to change: what arrives will have it.
    const isAwaited = before === 0 && this.awaited !== undefined && isLoading(this.state)
    const changed = isAwaited ? undefined : change(this.entries)
    // Nothing to tell, either: perhaps the list has not even been loaded.
    if (changed && before + changed.length > 0) {
      this.hasChanged = true
      this.entries = changed
      if (changed.length === 0 && this.hasMore) this.lookForMore()
      else this.show()
    }
    this.awaited?.changes.push(change)
  }

  /** Shows the list again: something else that `arrange` goes by has changed. */
  protected arrangeAnew() {
    const hasFailed = this.state instanceof TripleState && this.entries.length === 0
    if (!isLoading(this.state) && !hasFailed) this.show()
  }

  load(key?: unknown) {
    if (!sameContent([this.params], [key])) {
      // Entries that answered another question go, whatever comes of this one.
      this.entries = []
      if (!isLoading(this.state)) this.emit(new InitialState())
    }
    this.params = key
    this.loadPage(QVPageEvent.refresh)
    return this.settled()
  }

  loadMore() {
    if (!this.awaited) this.loadPage(QVPageEvent.loadMore)
    return this.settled()
  }

  /** All that was loaded has been taken out, but the server has more. */
  private lookForMore() {
    this.emit(new InitialState())
    if (this.awaited?.pageEvent !== QVPageEvent.refresh) this.loadPage(QVPageEvent.refresh)
  }

  private loadPage(pageEvent: QVPageEvent) {
    this.begin({ pageEvent, changes: [] })
  }

  /**
   * Passes over pages that bring nothing new: all of their entries may have been sorted out. Where the list has moved up since the
   * last page, it first goes back to where it knows it again.
   */
  protected async search(load: Load<Entry>) {
    const isFirst = load.pageEvent === QVPageEvent.refresh
    const seen = isFirst ? new Set<unknown>() : this.seen
    let number = isFirst ? 1 : this.nextPage
    let isJoined = isFirst
    let idsBefore: unknown[] = []
    for (let looked = 1; ; looked++) {
      const page = await this.source.fetchPage(this.path, number, this.params)
      if (this.awaited !== load) return
      if (!page) return this.fail(load)
      const ids = page.entries.map(this.options.idOf)
      const mayHaveMoved = page.overlaps || (page.overlaps === false && this.hasChanged)
      isJoined ||= number === 1 || looked === furthestLook || !mayHaveMoved || seen.has(ids[0])
      if (!isJoined) {
        number--
        continue
      }
      number++
      // The server knows no pages: all that will ever come is here.
      const isRepeated = ids.length > 0 && sameContent(ids, idsBefore)
      idsBefore = ids
      const present = isFirst ? [] : this.entries
      // What has been taken out stays out.
      const unseen = page.entries.filter((_, place) => !seen.has(ids[place]))
      const added = this.select(present, unseen, load.changes)
      for (const id of ids) seen.add(id)
      if (added.length === 0 && page.hasMore && !isRepeated && looked < furthestLook) continue
      this.entries = [...present, ...added]
      this.seen = seen
      this.nextPage = number
      this.hasMore = page.hasMore && !isRepeated
      // The server may have answered before it knew of the latest change.
      this.hasChanged &&= load.changes.length > 0
      return this.show(load.pageEvent)
    }
  }

  /** What a page adds to the present entries. */
  private select(present: Entry[], next: Entry[], changes: Change<Entry>[]) {
    const { idOf, keep = () => true } = this.options
    const kept = next.filter((entry) => keep(entry, this.params))
    const changed = changes.reduce((entries, change) => change(entries) ?? entries, kept)
    const known = new Set(present.map(idOf))
    return changed.filter((entry) => !known.has(idOf(entry)) && known.add(idOf(entry)))
  }

  private isSame(one: Entry, other: Entry) {
    return this.options.idOf(one) === this.options.idOf(other)
  }

  /** A change between the loads is no page event. */
  private show(pageEvent?: QVPageEvent) {
    const list = this.options.arrange?.([...this.entries], this.params) ?? [...this.entries]
    if (list.length === 0) this.emit(new ResultState())
    else this.emit(new DataState({ hasMore: this.hasMore, pageEvent, list }))
  }

  protected fail({ pageEvent }: Load<Entry>) {
    const message = this.options.failure?.() ?? '加载失败'
    this.emit(new TripleState({ message, pageEvent }))
  }
}

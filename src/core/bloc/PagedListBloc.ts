import { LoadingBloc } from './LoadingBloc'
import { sameContent } from './sameContent'
import { DataState, InitialState, isLoading, QVPageEvent, ResultState, TripleState } from './states'

export interface ListPage<Entry> {
  entries: Entry[]
  /** Whether another page may follow. */
  hasMore: boolean
  /**
   * For a page after the first that was asked for by its position: whether the server begins it with the last entry of the page
   * before. If it then begins with an unknown entry, earlier entries have left the list, and later ones have moved up.
   */
  overlaps?: boolean | undefined
}

/** Where the pages come from: an area's `PagedApi`. */
export interface PageSource<Entry> {
  /** Pages count from 1. `undefined`: the request failed. */
  fetchPage(path: string, page: number, params: unknown): Promise<ListPage<Entry> | undefined>
}

export interface PagedListOptions<Entry> {
  /** Two records with the same id are the same entry, which is listed once: a later page may contain it again. */
  idOf: (entry: Entry) => unknown
  /** Entries for which it returns false are left out. */
  keep?: (entry: Entry, params: unknown) => boolean
  /** Makes the shown list from the loaded entries, to add rows of the page's own. */
  arrange?: (entries: Entry[], params: unknown) => unknown[]
  /** Why the last load failed, if that is known. */
  failure?: () => string | undefined
  /** Rows take their React key from the id. So an entry that is loaded again, as a new record, keeps its row: a finger may be on it. */
  keepsRows?: boolean
}

/** One load fetches at most this many pages, to find one with new entries. */
const furthestLook = 10

/** `undefined`: nothing has changed, so nothing is drawn. */
type Change<Entry> = (entries: Entry[]) => Entry[] | undefined

/** A load that is running. */
interface Load<Entry> {
  pageEvent: QVPageEvent
  key: unknown
  /** Changes made since it began. They are applied to its page, too: the server may have answered before it knew of them. */
  changes: Change<Entry>[]
}

/**
 * The state holder of a paged list. `load` brings the first page for its key, `loadMore` the next one.
 *
 * States: a `DataState` with the whole list, a `ResultState` for an empty one, a `TripleState` when a page failed to load.
 *
 * A change, such as `drop`, does not wait for a running load: it shows at once, and is applied again to the page that arrives.
 */
export class PagedListBloc<Entry> extends LoadingBloc<Load<Entry>> {
  private entries: Entry[] = []
  private params: unknown
  private nextPage = 1
  private hasMore = false
  /** Whether the list was changed here since the last page. On the server, later entries may have moved up into pages loaded already. */
  private hasChanged = false
  /** The ids of all entries that the pages have brought, shown or not. */
  private seen = new Set<unknown>()

  constructor(
    private readonly source: PageSource<Entry>,
    private readonly path: string,
    private readonly options: PagedListOptions<Entry>,
  ) {
    super()
  }

  /** Gives the React keys of the rows. `undefined`: each record has its own. */
  get keyOf(): ((entry: Entry) => string) | undefined {
    const { keepsRows, idOf } = this.options
    return keepsRows ? (entry) => String(idOf(entry)) : undefined
  }

  /** All loaded entries. They stay when the same key fails to load again. */
  get loaded(): Entry[] {
    return this.entries
  }

  protected get hasContent(): boolean {
    return this.entries.length > 0
  }

  /** Takes an entry out of the list. */
  drop(entry: Entry) {
    this.change((entries) => entries.filter((other) => !this.isSame(other, entry)))
  }

  /** Puts an entry first. If the list has it already, the record of the list moves there: it may be newer. */
  insert(entry: Entry) {
    this.change((entries) => {
      const present = entries.find((other) => this.isSame(other, entry)) ?? entry
      return [present, ...entries.filter((other) => other !== present)]
    })
  }

  /** Changes only these fields of an entry: the rest of its record may be newer than what the caller has. */
  amend(id: unknown, part: Partial<Entry>) {
    this.change((entries) => {
      const entry = entries.find((other) => this.options.idOf(other) === id)
      if (!entry) return undefined
      Object.assign(entry, part)
      return entries
    })
  }

  /**
   * Any other change of the list or of its records. It runs again on a page that is still loading, so it has to be idempotent:
   * find entries by id, not by position, and set a value instead of toggling it.
   */
  change(change: Change<Entry>) {
    const before = this.entries.length
    // During the first load there is nothing to change yet: the change is applied to the page that arrives.
    const isAwaited = before === 0 && this.awaited !== undefined && isLoading(this.state)
    const changed = isAwaited ? undefined : change(this.entries)
    // An empty list that stays empty emits nothing: perhaps it was never loaded.
    if (changed && before + changed.length > 0) {
      this.hasChanged = true
      this.entries = changed
      if (changed.length === 0 && this.hasMore) this.lookForMore()
      else this.show()
    }
    this.awaited?.changes.push(change)
  }

  /** Shows the list again. Call it when something else that `arrange` depends on has changed. */
  protected arrangeAnew() {
    const hasFailed = this.state instanceof TripleState && this.entries.length === 0
    if (!isLoading(this.state) && !hasFailed) this.show()
  }

  load(key?: unknown) {
    if (!sameContent([this.params], [key])) {
      // The entries of another key must not stay, even if this load fails.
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

  /** Loads from the start: all loaded entries were removed here, but the server has more. */
  private lookForMore() {
    this.emit(new InitialState())
    if (this.awaited?.pageEvent !== QVPageEvent.refresh) this.loadPage(QVPageEvent.refresh)
  }

  private loadPage(pageEvent: QVPageEvent) {
    this.begin({ pageEvent, key: this.params, changes: [] })
  }

  /**
   * Fetches pages until one adds entries, because `keep` may leave out a whole page. If later entries may have moved up since the
   * last page, it first goes back, page by page, to one that begins with a known entry.
   */
  protected async search(load: Load<Entry>) {
    const isFirst = load.pageEvent === QVPageEvent.refresh
    const seen = isFirst ? new Set<unknown>() : this.seen
    let number = isFirst ? 1 : this.nextPage
    let isJoined = isFirst
    let idsBefore: unknown[] = []
    for (let looked = 1; ; looked++) {
      const page = await this.source.fetchPage(this.path, number, load.key)
      const isLatest = this.awaited === load
      if (!this.stillCounts(load, isFirst && page)) return
      if (!page) return this.fail(load)
      const ids = page.entries.map(this.options.idOf)
      const mayHaveMoved = page.overlaps || (page.overlaps === false && this.hasChanged)
      isJoined ||= number === 1 || looked === furthestLook || !mayHaveMoved || seen.has(ids[0])
      if (!isJoined) {
        number--
        continue
      }
      number++
      // The same page twice: the server ignores the position, so the list is complete.
      const isRepeated = ids.length > 0 && sameContent(ids, idsBefore)
      const hasMore = page.hasMore && !isRepeated
      idsBefore = ids
      const present = isFirst ? [] : this.entries
      // Entries that were removed here do not come back: their ids are in `seen`.
      const unseen = page.entries.filter((_, place) => !seen.has(ids[place]))
      const changes = isLatest ? load.changes : [...load.changes, ...(this.awaited?.changes ?? [])]
      const added = this.select(present, unseen, changes)
      for (const id of ids) seen.add(id)
      if (added.length === 0 && hasMore && looked < furthestLook) continue
      if (added.length === 0 && !isLatest) return
      this.entries = [...present, ...added]
      this.seen = seen
      this.nextPage = number
      this.hasMore = hasMore
      // After a change during this load it stays set: the server may have answered before it knew of that.
      this.hasChanged &&= changes.length > 0
      return this.show(load.pageEvent)
    }
  }

  /** The entries that a page adds to the present ones. */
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

  /** `pageEvent` is missing after a change that came from no load. */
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

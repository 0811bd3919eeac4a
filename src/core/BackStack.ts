interface Entry {
  /** The page that it belongs to. */
  owner: number
  /** Returns true when it has handled the Back. */
  onBack: () => boolean
  /** Called when the page has closed. Only layers have it. Each layer has an entry in the browser's history, a guard has none. */
  onPageGone?: () => void
}

/** A dialog or sheet over a page. Back closes only that, not the page. */
export interface Layer {
  close: () => void
  /** Whether Back leaves it open for the moment. */
  staysOnBack?: () => boolean
  /** Called when its page has closed. By default it is `close`. */
  onPageGone?: () => void
}

interface HistoryState {
  depth?: number
}

/** Browsers keep 50 history entries and drop the oldest. `history.go` to a dropped one does nothing, and fires no event. */
const mostEntries = 40

/**
 * Keeps the browser's history in step with the stack of pages.
 *
 * The history holds one entry for each page above the first and for each open layer (dialog, sheet), all with the same
 * address; beyond `mostEntries` no more are added. `history.go` is asynchronous, and nothing waits for it: the wanted depth is
 * known at once, and `settle` brings the history there, one move at a time. So a pop and a push in one go never reach the browser.
 *
 * The browser's Back skips entries that were added without a tap since the last one. So when a Back must not count, as when the
 * user chooses to stay on the page, the history goes forward to the entry that was left, and adds none.
 */
export class BackStack {
  private entries: Entry[] = []
  private pageDepth = 0
  /** Where the browser is now. */
  private depth = 0
  /** The target of a move that the browser has not confirmed yet. */
  private movingTo: number | undefined
  /** The depth before the browser's last move. That entry still exists, as none has been added since: the history can return to it. */
  private left = 0
  private settling = false
  private dropQuery = false
  private started = false

  constructor(private readonly onUserBack: (animated: boolean) => void) {}

  start() {
    const left = this.entries
    this.entries = []
    for (const entry of left.toReversed()) entry.onPageGone?.()
    this.pageDepth = 0
    if (this.started || typeof window === 'undefined') return
    this.started = true
    // After a reload the history still has the entries of the old pages: the first `settle` goes back to the one before them.
    this.depth = (window.history.state as HistoryState | null)?.depth ?? 0
    window.addEventListener('popstate', (event) => this.onPopState(event))
  }

  follow(pageDepth: number) {
    this.pageDepth = pageDepth
    this.settleSoon()
  }

  addGuard(owner: number, onBack: () => boolean) {
    return this.add({ owner, onBack })
  }

  addLayer(owner: number, { close, staysOnBack, onPageGone = close }: Layer) {
    const entry: Entry = {
      owner,
      onPageGone,
      onBack: () => {
        if (staysOnBack?.()) return true
        this.remove(entry)
        close()
        return true
      },
    }
    return this.add(entry)
  }

  /** Call it when a page has closed: removes its guards and layers. */
  forget(owner: number) {
    const gone = this.entries.filter((entry) => entry.owner === owner)
    this.entries = this.entries.filter((entry) => entry.owner !== owner)
    for (const entry of gone.toReversed()) entry.onPageGone?.()
  }

  /** Offers a Back to the guards and layers of a page, the newest first. True when one of them has handled it. */
  consume(owner: number): boolean {
    return this.entries
      .filter((entry) => entry.owner === owner)
      .toReversed()
      .some((entry) => entry.onBack())
  }

  isGuarded(owner: number) {
    return this.entries.some((entry) => entry.owner === owner)
  }

  clearAddress() {
    this.dropQuery = true
    this.settleSoon()
  }

  private add(entry: Entry) {
    this.entries.push(entry)
    this.settleSoon()
    return () => this.remove(entry)
  }

  private remove(entry: Entry) {
    this.entries = this.entries.filter((other) => other !== entry)
    this.settleSoon()
  }

  private get wanted() {
    return Math.min(mostEntries, this.pageDepth + this.entries.filter((entry) => entry.onPageGone).length)
  }

  private settleSoon() {
    if (this.settling || !this.started) return
    this.settling = true
    queueMicrotask(() => {
      this.settling = false
      this.settle()
    })
  }

  private settle() {
    if (this.movingTo !== undefined) return
    if (this.dropQuery && window.location.search) {
      window.history.replaceState(window.history.state, '', window.location.pathname)
    }
    const target = Math.min(this.wanted, Math.max(this.depth, this.left))
    this.left = 0
    if (target !== this.depth) {
      this.movingTo = target
      window.history.go(target - this.depth)
      return
    }
    while (this.depth < this.wanted) {
      this.depth++
      window.history.pushState({ depth: this.depth } satisfies HistoryState, '')
    }
  }

  private onPopState(event: PopStateEvent) {
    const target = this.movingTo ?? this.depth
    this.movingTo = undefined
    this.left = this.depth
    this.depth = (event.state as HistoryState | null)?.depth ?? 0
    // A smaller depth than the target means that the user went back. That closes one page or layer, even if the browser has skipped
    // entries. A greater one means that the user went forward. That opens nothing, and `settle` goes back again.
    if (this.depth < target) this.onUserBack(!event.hasUAVisualTransition)
    this.settleSoon()
  }
}

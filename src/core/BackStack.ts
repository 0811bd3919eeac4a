interface Entry {
  /** The page that it belongs to. */
  owner: number
  /** True: the Back has been dealt with. */
  onBack: () => boolean
  /** Only a layer has it, and with it a step of its own in the browser's history; a guard only has a say. */
  onPageGone?: () => void
}

/** Something over a page that Back closes alone: a dialog, a sheet. */
export interface Layer {
  close: () => void
  /** Whether Back leaves it open for the moment. */
  staysOnBack?: () => boolean
  /** Its page has gone. It closes too, unless it says otherwise here. */
  onPageGone?: () => void
}

interface HistoryState {
  depth?: number
}

/** Browsers keep 50 entries and drop the oldest: a jump to one that has gone does nothing and tells nothing. */
const mostEntries = 40

/**
 * The browser's history behind the stack of pages.
 *
 * The history holds one entry for each page above the first and for each open layer (dialog, sheet), all with the same
 * address; what comes on top of `mostEntries` shares the last. `history.go` answers late, so nothing waits for it: the wanted
 * depth is known at once, and `settle` brings the history there, one move at a time. A pop and a push in one step thus never
 * reach the browser.
 *
 * The browser's Back skips entries that were added without a tap since the last one. So where a Back must not count, as when
 * somebody refuses to leave, the history returns to the entry that was left, and adds none.
 */
export class BackStack {
  private entries: Entry[] = []
  private pageDepth = 0
  /** Where the browser is now. */
  private depth = 0
  /** The target of a move that the browser has not confirmed yet. */
  private movingTo: number | undefined
  /** The entry that a jump has just left. It is still there, as nothing has been added since. */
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
    // After a reload the entries of the old pages are still there: the first settling goes back before them.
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

  /** A page has gone, and with it whatever was opened from it. */
  forget(owner: number) {
    const gone = this.entries.filter((entry) => entry.owner === owner)
    this.entries = this.entries.filter((entry) => entry.owner !== owner)
    for (const entry of gone.toReversed()) entry.onPageGone?.()
  }

  /** Asks the entries of the page on top, the newest first. True when one of them has dealt with the Back. */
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
    // Below the target: the user went back. One Back is one step, however far the browser jumped. Above it: he went
    // forward, which opens nothing; settling returns.
    if (this.depth < target) this.onUserBack(!event.hasUAVisualTransition)
    this.settleSoon()
  }
}

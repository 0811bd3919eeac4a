import { useState, useSyncExternalStore } from 'react'

export interface TabState {
  /** The chosen tab. */
  readonly index: number
  /** The other one that is seen while the pages move. */
  readonly other?: number
  /** Between two whole numbers while a finger holds the pages there; the index otherwise. */
  readonly position: number
  readonly isHeld?: boolean
}

/** Which of several tabs is chosen, and where the finger is on its way to the next. */
export class TabController {
  private current: TabState
  private readonly listeners = new Set<() => void>()

  constructor(index: number) {
    this.current = { index, position: index }
  }

  get state() {
    return this.current
  }

  select(index: number) {
    const { index: before, other, position, isHeld } = this.current
    if (position !== index) this.change({ index, position: index, other: index === before ? other : before })
    else if (isHeld) this.change({ index, position })
  }

  /** A finger has pulled the pages to a place beside the chosen one, at most one page away. */
  hold(position: number) {
    const { index } = this.current
    this.change({ index, position, other: position < index ? index - 1 : index + 1, isHeld: true })
  }

  /** The pages have come to rest. */
  settle() {
    const { index, other, isHeld } = this.current
    if (other !== undefined && !isHeld) this.change({ index, position: index })
  }

  readonly subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private change(state: TabState) {
    this.current = state
    for (const listener of this.listeners) listener()
  }
}

/** For a page with tabs. It hands the result to its tab row and its pages, and is not drawn anew when they move. */
export function useTabs(start = 0): TabController {
  return useState(() => new TabController(start))[0]
}

/** The chosen tab, for whatever else depends on it. */
export const useTabIndex = (tabs: TabController) => useSyncExternalStore(tabs.subscribe, () => tabs.state.index)

export const useTabState = (tabs: TabController) => useSyncExternalStore(tabs.subscribe, () => tabs.state)

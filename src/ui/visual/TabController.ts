import { useState } from 'react'
import { BehaviorSubject } from 'rxjs'
import { useSubject } from '@/core/useSubject'

interface TabState {
  /** The chosen tab. */
  readonly index: number
  /** The other tab whose page is visible while the pages move. */
  readonly other?: number
  /** Between two whole numbers while a finger holds the pages there; the index otherwise. */
  readonly position: number
  readonly isHeld?: boolean
}

/** Which of several tabs is chosen, and where the finger is on its way to the next. */
export class TabController {
  readonly states: BehaviorSubject<TabState>

  constructor(index: number) {
    this.states = new BehaviorSubject<TabState>({ index, position: index })
  }

  get state() {
    return this.states.value
  }

  select(index: number) {
    const { index: before, other, position, isHeld } = this.state
    if (position !== index) this.states.next({ index, position: index, other: index === before ? other : before })
    else if (isHeld) this.states.next({ index, position })
  }

  /** A finger has pulled the pages to a place beside the chosen one, at most one page away. */
  hold(position: number) {
    const { index } = this.state
    this.states.next({ index, position, other: position < index ? index - 1 : index + 1, isHeld: true })
  }

  /** The pages have come to rest. */
  settle() {
    const { index, other, isHeld } = this.state
    if (other !== undefined && !isHeld) this.states.next({ index, position: index })
  }
}

/** For a page with tabs. It hands the result to its tab row and its pages, and is not drawn anew when they move. */
export function useTabs(start = 0): TabController {
  return useState(() => new TabController(start))[0]
}

/** The chosen tab, for whatever else depends on it. */
export const useTabIndex = (tabs: TabController) => useSubject(tabs.states, ({ index }) => index)

export const useTabState = (tabs: TabController) => useSubject(tabs.states, (state) => state)

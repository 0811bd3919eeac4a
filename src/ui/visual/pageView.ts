import type { BlocStateBase } from '@/core/bloc/AppBloc'
import { DataState, FlagState, InitialState, QVPageEvent, ResultState, TripleState } from '@/core/bloc/states'

/** What a page shows, derived from the states of its holder. */
export interface PageView {
  phase: 'waiting' | 'loading' | 'content' | 'empty' | 'failed'
  /** The holder's last state. */
  state?: BlocStateBase
  /** The last one that brought something to show. */
  content?: BlocStateBase
  /** Why it has failed. */
  text?: string
  items: unknown[]
  /** Where a list stands with its next page. */
  next: 'idle' | 'failed' | 'noMore'
}

export const waitingView: PageView = { phase: 'waiting', items: [], next: 'idle' }

/** Reducer: the view after the next state of the holder. A failed load keeps the content, an empty result clears it. */
export function followState(view: PageView, state: BlocStateBase): PageView {
  if (state === view.state) return view
  if (state instanceof InitialState) return { ...waitingView, state, phase: 'loading' }
  if (state instanceof FlagState) return { ...view, state, phase: 'loading' }
  if (state instanceof ResultState) return { ...waitingView, state, phase: 'empty' }
  if (state instanceof TripleState) {
    const next = state.pageEvent === QVPageEvent.loadMore ? 'failed' : view.next
    return { ...view, state, next, phase: view.content ? 'content' : 'failed', text: state.message }
  }
  const shown: PageView = { ...view, state, content: state, phase: 'content' }
  if (!(state instanceof DataState)) return shown
  const { list = [], hasMore, pageEvent } = state
  // Without a `pageEvent` only an entry has changed, which says nothing about the next page.
  return { ...shown, items: list, next: pageEvent === undefined ? view.next : hasMore ? 'idle' : 'noMore' }
}

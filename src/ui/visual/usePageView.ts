import { useEffect, useReducer, useRef } from 'react'
import { attempt } from '@/core/attempt'
import type { AppBloc } from '@/core/bloc/AppBloc'
import { FlagState, InitialState, isLoading, QVPageEvent, TripleState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { followState, waitingView } from './pageView'
import { useNetworkReturn } from './useNetworkReturn'

const failure = '加载失败'

/** What a page shows, and how that is loaded. */
export interface PageLoad {
  bloc: AppBloc
  /** What is asked for: an id, a path, a map. Another key loads anew. */
  loadKey?: unknown
  /** Loads in place of the holder's `load`. Resolves when the holder has answered. */
  loadData?: () => Promise<unknown>
  /** While true, nothing is loaded or shown. */
  waitsForQuery?: boolean
}

/** A rejected promise counts as a failed load. */
const hasEnded = (load: () => Promise<unknown>) => attempt('usePageView', () => load().then(() => true))

/** Follows a page's holder and loads when the page is first shown. Each load ends in something to show. */
export function usePageView({ bloc, loadKey, loadData, waitsForQuery = false }: PageLoad) {
  const [view, tell] = useReducer(followState, followState(waitingView, bloc.state))
  /** The number of unanswered loads. While there are two or more, an answer is outdated and ignored. */
  const waiting = useRef(0)
  useBlocListener(bloc, (state) => {
    if (waiting.current < 2) tell(state)
  })

  /** Tells whether it succeeded. */
  const load = async (send = loadData ?? (() => bloc.load(loadKey))) => {
    waiting.current++
    const isAnswered = await hasEnded(send)
    waiting.current--
    if (waiting.current > 0) return true
    // Told here once more: the holder does not repeat an equal state, and a handler that threw sends none.
    const state = isAnswered && !isLoading(bloc.state) ? bloc.state : new TripleState({ message: failure })
    tell(state)
    return !(state instanceof TripleState)
  }

  const loadNext = async (send: () => Promise<unknown>) => {
    const before = bloc.state
    if (!(await hasEnded(send)) || bloc.state === before)
      tell(new TripleState({ message: failure, pageEvent: QVPageEvent.loadMore }))
  }

  /** Shows a spinner meanwhile. */
  const reload = (send: () => Promise<unknown> = load) => {
    tell(new FlagState())
    return send()
  }
  useNetworkReturn(view.phase === 'failed' && view, reload)

  const query = waitsForQuery ? undefined : JSON.stringify([loadKey])
  const asked = useRef<string>(undefined)
  useEffect(() => {
    if (!query || query === asked.current) return
    // The content on screen belongs to the previous `loadKey`.
    if (asked.current) tell(new InitialState())
    asked.current = query
    load()
  })

  return { view: waitsForQuery ? waitingView : view, load, loadNext, reload }
}

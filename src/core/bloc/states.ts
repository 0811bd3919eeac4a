import { BlocStateBase } from './AppBloc'

/** Which page of a list a state brings: the first replaces what is shown, the next is appended. */
export enum QVPageEvent {
  refresh,
  loadMore,
}

/**
 * The states that all holders share, each with a few slots, handed over as one object: `new DataState({ list })`.
 */
const stateWith = <Slots extends object>() =>
  BlocStateBase as unknown as new (
    slots?: Slots,
  ) => BlocStateBase & Readonly<Slots>

/** Loaded content. Pages draw their content from this state only. */
export class DataState extends stateWith<{
  hasMore?: boolean
  pageEvent?: QVPageEvent
  list?: unknown[]
  data?: unknown
}>() {}

/** Nothing found: an empty list, or no such record. */
export class ResultState extends BlocStateBase {}

/** The load failed. */
export class TripleState extends stateWith<{ message?: string; pageEvent?: QVPageEvent }>() {}

/** Loading again: the page shows a spinner in place of what was there. */
export class FlagState extends BlocStateBase {}

/** Nothing is known yet. */
export class InitialState extends BlocStateBase {}

/** Nothing is known yet, or it was taken off the screen: a page shows a spinner. */
export const isLoading = (state: BlocStateBase): boolean => state instanceof InitialState || state instanceof FlagState

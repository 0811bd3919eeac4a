import { BlocStateBase } from './AppBloc'

/** Which page of a list a state brings: the first replaces what is shown, the next is appended. */
export enum QVPageEvent {
  refresh,
  loadMore,
}

/**
 * Base of the states that all holders share. Their fields are handed over as one object: `new DataState({ list })`.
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

/** Whether the page has no content to show yet, and shows a spinner. */
export const isLoading = (state: BlocStateBase): boolean => state instanceof InitialState || state instanceof FlagState

import { BlocStateBase } from './AppBloc'

/** Which page of a list a state brings: the first replaces what is shown, the next is appended. */
export enum QVPageEvent {
  refresh,
  loadMore,
}

/**
 * The states that all holders share, each with a few slots, handed over as one object: `new DataState({ list })`.
 * `sequence` is the holder's running number: see `sameContent` for when it is needed.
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
  sequence?: number
  data?: unknown
}>() {}

/** A load that brought nothing. It is always delivered: no two of them are the same. */
export class ResultState extends BlocStateBase {
  override isSameAs(other: BlocStateBase): boolean {
    return this === other
  }
}

/** A failed load. */
export class TripleState extends stateWith<{ message?: string; sequence?: number; pageEvent?: QVPageEvent }>() {}
/** What is shown was taken off the screen, and loads anew. */
export class FlagState extends BlocStateBase {}
/** Nothing is known yet. */
export class InitialState extends BlocStateBase {}

/** Nothing is known yet, or it was taken off the screen: a page shows a spinner. */
export const isLoading = (state: BlocStateBase): boolean => state instanceof InitialState || state instanceof FlagState

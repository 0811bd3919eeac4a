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
// biome-ignore lint/suspicious/noExplicitAny: the page that reads the slot knows its type
type Slot = any

const stateWith = <Slots extends object>() =>
  BlocStateBase as unknown as new (
    slots?: Slots,
  ) => BlocStateBase & Readonly<Slots>

/** Loaded content. Pages draw their content from this state only. */
export class DataState extends stateWith<{
  hasMore?: boolean
  pageEvent?: QVPageEvent
  list?: Slot[]
  sequence?: number
  value?: Slot
  data?: Slot
}>() {}

/** An outcome, always delivered: no two of them are the same. `empty` says that a load brought nothing. */
export class ResultState extends stateWith<{
  pageEvent?: QVPageEvent
  text?: string
  empty?: boolean
  value?: Slot
}>() {
  override isSameAs(other: BlocStateBase): boolean {
    return this === other
  }
}

/** A failed load. */
export class TripleState extends stateWith<{ message?: string; sequence?: number; pageEvent?: QVPageEvent }>() {}
/** Progress or an amount. */
export class ProgressState extends stateWith<{
  amount?: number
  value?: Slot
  number?: number
  sequence?: number
  text?: string
}>() {}
/** A signal without content. */
export class FlagState extends BlocStateBase {}
/** A message for the user. */
export class MessageState extends stateWith<{ text?: string; sequence?: number }>() {}
export class InitialState extends BlocStateBase {}
/** The progress of one entry. */
export class IndexedValueState extends stateWith<{ index?: Slot; value?: Slot; sequence?: number }>() {}
export class ValueState extends stateWith<{ value?: Slot }>() {}

/** Nothing is known yet, or it was taken off the screen: a page shows a spinner. */
export const isLoading = (state: BlocStateBase): boolean => state instanceof InitialState || state instanceof FlagState

import { BlocEvent } from './AppBloc'

/**
 * The events that all holders share. Each has a few slots, handed over as one object: `new LoadEvent({ key: id })`.
 * What a slot means is the holder's affair, so slots hold any value.
 */
// biome-ignore lint/suspicious/noExplicitAny: the holder that reads the slot knows its type
type Slot = any

const eventWith = <Slots extends object>() => BlocEvent as unknown as new (slots?: Slots) => BlocEvent & Readonly<Slots>

/** Load, or load anew: by an id, a path or a map of parameters. */
export class LoadEvent extends eventWith<{ key?: Slot; text?: string; number?: number }>() {}
/** Back to the first page. */
export class RefreshEvent extends BlocEvent {}
/** The next page. */
export class LoadMoreEvent extends BlocEvent {}
/** Post a form or an action: `text` is the kind, `value` the parameters. */
export class SubmitEvent extends eventWith<{ text?: string; value?: Slot }>() {}
/** A changed value: a selection, a count, an id. */
export class UpdateEvent extends eventWith<{ index?: Slot; value?: Slot; number?: number }>() {}

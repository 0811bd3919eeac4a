import { BlocEvent } from './AppBloc'

/** Load, or load anew: by an id, a path or a map of parameters. The holder knows which. */
export class LoadEvent extends BlocEvent {
  readonly key?: unknown

  constructor({ key }: { key?: unknown } = {}) {
    super()
    this.key = key
  }
}
/** Back to the first page. */
export class RefreshEvent extends BlocEvent {}
/** The next page. */
export class LoadMoreEvent extends BlocEvent {}

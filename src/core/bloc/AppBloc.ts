import { Subject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'

/** Base of all states. */
export abstract class BlocStateBase {
  constructor(slots?: object) {
    Object.assign(this, slots)
  }
}

/**
 * A state holder: a page draws its state, and asks it to load. After `close` nothing is delivered any more, so an answer that
 * arrives late cannot touch a closed page.
 */
export abstract class AppBloc {
  private current: BlocStateBase
  private readonly subject = new Subject<BlocStateBase>()
  private closed = false

  constructor(initialState: BlocStateBase) {
    this.current = initialState
  }

  /** Loads, or loads again. `key` is an id, a path or a map of parameters. Resolves when the load has ended, and never rejects. */
  abstract load(key?: unknown): Promise<void>

  get state(): BlocStateBase {
    return this.current
  }

  get stream() {
    return this.subject.asObservable()
  }

  get isClosed(): boolean {
    return this.closed
  }

  close() {
    this.closed = true
    this.subject.complete()
  }

  protected emit(state: BlocStateBase) {
    if (this.closed) return
    // Only names: the contents of states hold chats and phone numbers.
    if (!AppLogger.silent) console.debug(`${this.constructor.name}: ${state.constructor.name}`)
    this.current = state
    this.subject.next(state)
  }
}

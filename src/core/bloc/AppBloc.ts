import { Subject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { sameContent } from './sameContent'

/** Base of all events: see events.ts. */
export abstract class BlocEvent {}

/** Base of all states. Two states of one class with the same content count as one: the second is not delivered. */
export abstract class BlocStateBase {
  constructor(slots?: object) {
    Object.assign(this, slots)
  }

  isSameAs(other: BlocStateBase): boolean {
    return sameContent(this, other)
  }
}

/** Hears every holder. In development it names what happens; contents stay out, for they hold chats and numbers. */
export const AppStateObserver = {
  onEvent(bloc: AppBloc, event: BlocEvent) {
    if (!AppLogger.silent) console.debug(`${bloc.constructor.name} ← ${event.constructor.name}`)
  },
  onTransition(bloc: AppBloc, before: BlocStateBase, after: BlocStateBase) {
    if (AppLogger.silent) return
    console.debug(`${bloc.constructor.name}: ${before.constructor.name} → ${after.constructor.name}`)
  },
  onError(bloc: AppBloc, error: unknown) {
    AppLogger.error(error, bloc.constructor.name)
  },
}

/**
 * A state holder: takes events, thinks in `handle`, and tells its states.
 *
 * One event at a time, in the order added. A throw ends that run only: it is logged and the state stays. After `close`
 * nothing is delivered any more, so an answer that arrives late cannot touch a page that has gone.
 */
export abstract class AppBloc {
  private current: BlocStateBase
  private readonly subject = new Subject<BlocStateBase>()
  private queue: Promise<void> = Promise.resolve()
  private closed = false

  constructor(initialState: BlocStateBase) {
    this.current = initialState
  }

  protected abstract handle(event: BlocEvent): AsyncGenerator<BlocStateBase, void, void>

  get state(): BlocStateBase {
    return this.current
  }

  get stream() {
    return this.subject.asObservable()
  }

  get isClosed(): boolean {
    return this.closed
  }

  /** Ends when the event has been handled, with or without a state, and never fails. */
  add(event: BlocEvent): Promise<void> {
    if (this.closed) return Promise.resolve()
    AppStateObserver.onEvent(this, event)
    this.queue = this.queue.then(() => this.run(event))
    return this.queue
  }

  close() {
    this.closed = true
    this.subject.complete()
  }

  private async run(event: BlocEvent) {
    if (this.closed) return
    try {
      for await (const state of this.handle(event)) {
        if (this.closed) return
        this.emit(state)
      }
    } catch (error) {
      AppStateObserver.onError(this, error)
    }
  }

  /** For what happens between the events: those that are handled yield their states. */
  protected emit(state: BlocStateBase) {
    const before = this.current
    if (this.closed || state === before || state.isSameAs(before)) return
    this.current = state
    AppStateObserver.onTransition(this, before, state)
    this.subject.next(state)
  }
}

import { BehaviorSubject } from 'rxjs'
import { AppBloc, BlocEvent, BlocStateBase } from './bloc/AppBloc'

export enum QVAppEventType {
  alert,
  bottomsheet = 2,
  pageswitch,
  showloading,
  showbadge,
  none = 9,
}

interface AppEventSlots {
  type: QVAppEventType
  value?: unknown
  /** A tab. */
  index?: number
  /** Of an alert: the server has ended the session. */
  endsSession?: boolean
}

/** Something for the main page: go to a tab, show a badge, tell the user. */
export class AppEvent extends BlocEvent implements AppEventSlots {
  declare readonly type: QVAppEventType
  declare readonly value?: unknown
  declare readonly index?: number
  declare readonly endsSession?: boolean

  constructor(slots: AppEventSlots) {
    super(slots)
  }
}

export class AppEventState extends BlocStateBase implements AppEventSlots {
  declare readonly type: QVAppEventType
  declare readonly value?: unknown
  declare readonly index?: number
  declare readonly endsSession?: boolean
  declare readonly sequence?: number

  constructor(slots: AppEventSlots & { sequence?: number }) {
    super(slots)
  }
}

/** Passes on every `AppEvent`, also one that repeats the last. */
export class AppEventBloc extends AppBloc {
  /** How much is new on each tab, by its index. Kept here: the news may come before the page that shows it. */
  readonly badges = new BehaviorSubject<Readonly<Record<number, number>>>({})
  private sequence = 0

  constructor() {
    super(new AppEventState({ type: QVAppEventType.none }))
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof AppEvent)) return
    const { type, value, index, endsSession } = event
    if (type === QVAppEventType.showbadge && index !== undefined) {
      this.badges.next({ ...this.badges.value, [index]: Number(value) })
    }
    yield new AppEventState({ type, value, index, endsSession, sequence: this.sequence++ })
  }
}

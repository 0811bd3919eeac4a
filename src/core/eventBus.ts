import { filter, type Observable, Subject } from 'rxjs'

/*
 * What screens tell each other. Whoever changes shared data fires the event that names the change; every screen that shows
 * such data listens and loads anew. Most events carry nothing: their class says it all. Those that carry a record stand beside
 * the function that fires them.
 */

/** Pictures of an order, or an evaluation, were added or changed. */
export class OrderPhotosChangedEvent {}
/** The mode of the account changed: "1" photographer, "0" customer. */
export class ProfileChangedEvent {
  constructor(readonly userType: string) {}
}
export class WorksChangedEvent {}
/** The signed-in user went to a tab above the second. */
export class TabSwitchEvent {
  constructor(
    readonly index: number,
    readonly localType: string,
  ) {}
}
/** A step was taken on this phone. With an order, it tells where that one stands now. */
export class OrderChangedEvent {
  constructor(
    readonly orderId?: string,
    readonly status?: string,
  ) {}
}
/** A card has come: an order of the signed-in user has taken a step. Without an id any of them may have. */
export class OrderCardEvent {
  constructor(
    readonly orderId: string | undefined,
    readonly status: string,
  ) {}
}
export class ActivityCashSubmittedEvent {}
export class OrderIdEvent {
  constructor(readonly orderId: string) {}
}
/** An evaluation waits in the upload queue: the main page shows the tab with its progress. */
export class UploadTaskAddedEvent {}
export class AdminItemDeletedEvent {}
export class AdminListChangedEvent {}
/** The main page goes to this tab. */
export class ShowTabEvent {
  constructor(readonly index: number) {}
}
/** The server wants the user to know something, whichever page is open. */
export class AlertEvent {
  constructor(
    readonly text: string,
    /** It has ended the session. */
    readonly endsSession = false,
  ) {}
}
/** The order list goes to this tab. */
export class OrderTabEvent {
  constructor(readonly index: number) {}
}
export class StoriesChangedEvent {}
/** An entry has gone: the user has deleted it, or the server knows it no more. It leaves all lists, and its page closes. */
export class EntryDeletedEvent {
  constructor(readonly id: string | undefined) {}
}
/** An entry has more comments, or fewer. */
export class CommentCountEvent {
  constructor(
    readonly id: string | undefined,
    readonly count: string,
  ) {}
}
/** The server knows a floor, or a reply in it, no more: it was deleted elsewhere. */
export class CommentGoneEvent {
  constructor(
    readonly floorId: number | undefined,
    readonly replyId?: number,
  ) {}
}
/** The signed-in user follows somebody, or no longer. */
export class FollowChangedEvent {
  constructor(
    readonly username: string,
    readonly isFollowed: boolean,
  ) {}
}
/** Somebody likes something of the signed-in user: so many likes he has in all. */
export class LikesReceivedEvent {
  constructor(readonly total: string) {}
}
export class CashRequestReviewedEvent {}
export class SeriesChangedEvent {}
export class WishListChangedEvent {}

// biome-ignore lint/suspicious/noExplicitAny: any class will do, whatever it is made of
export type EventClass<Event> = new (...args: any[]) => Event

const events = new Subject<object>()

export const eventBus = {
  /** Delivered after the present step, so a page that fires and closes itself is already gone when others load anew. */
  fire(event: object) {
    queueMicrotask(() => events.next(event))
  },

  on<Event extends object>(kind: EventClass<Event>): Observable<Event> {
    return events.pipe(filter((event): event is Event => event.constructor === kind))
  },
}

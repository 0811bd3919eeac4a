import { filter, type Observable, Subject } from 'rxjs'

/*
 * Events between pages. Code that changes shared data fires the event that names the change; pages that show such data listen
 * and reload. Events that carry a record are declared beside the function that fires them.
 */

/** Pictures of an order, or an evaluation, were added or changed. */
export class OrderPhotosChangedEvent {}
/** The mode of the account changed: "1" photographer, "0" customer. */
export class ProfileChangedEvent {
  constructor(readonly userType: string) {}
}
export class WorksChangedEvent {}
/** The signed-in user opened one of the last two tabs: orders or 我的. */
export class TabSwitchEvent {
  constructor(
    readonly index: number,
    readonly localType: string,
  ) {}
}
/**
 * The user took a step of an order on this phone, or the server refused it because the order has changed. `status` is the one that follows
 * from the step.
 */
export class OrderChangedEvent {
  constructor(
    readonly orderId?: string,
    readonly status?: string,
    readonly statusBefore?: string,
  ) {}

  /**
   * Gives an order that a list shows its new status, so that the user sees at once that the step was taken. Returns whether it did: an
   * order with another status than the one before the step has moved on since.
   */
  takeEffect(order: { order_id?: string; status?: string }): boolean {
    if (!this.orderId || order.order_id !== this.orderId || order.status !== this.statusBefore) return false
    order.status = this.status
    return true
  }
}
/** The server tells that an order of the signed-in user has a new status. Without an id, any order may have: the phone was offline. */
export class OrderCardEvent {
  constructor(
    readonly orderId: string | undefined,
    readonly status: string,
  ) {}
}
/** The user has asked for a payout of the balance. */
export class CashExtractSubmittedEvent {}
/** The same for the commission. */
export class ActivityCashSubmittedEvent {}
export class OrderIdEvent {
  constructor(readonly orderId: string) {}
}
/** An evaluation waits in the upload queue: the main page shows the tab with its progress. */
export class UploadTaskAddedEvent {}
export class AdminItemDeletedEvent {}
export class AdminListChangedEvent {}
/** Asks the main page to open this tab. */
export class ShowTabEvent {
  constructor(readonly index: number) {}
}
/** The server wants the user to know something, whichever page is open. */
export class AlertEvent {
  constructor(
    readonly text: string,
    /** The server has also ended the session. */
    readonly endsSession = false,
  ) {}
}
/** Asks the order list to open this tab. */
export class OrderTabEvent {
  constructor(readonly index: number) {}
}
export class StoriesChangedEvent {}
/** An entry was deleted, by this user or elsewhere. Lists remove it, and its page closes. */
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
/** A top-level comment (floor), or a reply to it, was deleted elsewhere. */
export class CommentGoneEvent {
  constructor(
    readonly floorId: number | undefined,
    readonly replyId?: number,
  ) {}
}
/** The signed-in user has followed or unfollowed `username`. */
export class FollowChangedEvent {
  constructor(
    readonly username: string,
    readonly isFollowed: boolean,
  ) {}
}
/** The signed-in user has received a like. `total` counts all likes that the user has. */
export class LikesReceivedEvent {
  constructor(readonly total: string) {}
}
export class CashRequestReviewedEvent {}
/** The series of a user have changed. `deleted` is the id of one that the user has just deleted. */
export class SeriesChangedEvent {
  constructor(readonly deleted?: string) {}
}
export class WishListChangedEvent {}

// biome-ignore lint/suspicious/noExplicitAny: any class will do, whatever its constructor takes
export type EventClass<Event> = new (...args: any[]) => Event

const events = new Subject<object>()

export const eventBus = {
  /** Delivered in a microtask, so that a page which fires an event and then closes is gone before others reload. */
  fire(event: object) {
    queueMicrotask(() => events.next(event))
  },

  on<Event extends object>(kind: EventClass<Event>): Observable<Event> {
    return events.pipe(filter((event): event is Event => event.constructor === kind))
  },
}

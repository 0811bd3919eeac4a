import { entryKinds } from '../src/agreed/entryKinds.ts'
import { OrderStatus } from '../src/agreed/OrderStatus.ts'
import { type Clock, day, dayText } from './clock.ts'
import { newestOfEach } from './entries/newestFirst.ts'
import { nextByClock } from './orders/nextByClock.ts'
import { gaveWay, holdingTime, isLost, over } from './orders/orderStatuses.ts'
import type { Store } from './store/store.ts'
import type { Lookup } from './store/table.ts'
import type { Entry, Stars, Story } from './tables/entries.ts'
import type { AlbumRules, Order } from './tables/orders.ts'
import type { Account } from './tables/people.ts'
import type { Series } from './tables/series.ts'

export const evaluationPatience = 15 * day

/**
 * An order that counts as a sale: paid, and neither cancelled nor refunded since. A cancelled one does not count even if the photographer
 * keeps a part of the money: else friends could buy a photographer a place in the rankings, and get their money back.
 */
const isSale = (order: Order): order is Order & { paidAt: number } =>
  order.paidAt !== undefined && !over.includes(order.status) && !isLost(order)

const isClosed = ({ noCameristShare, onlyFriends, noShare }: AlbumRules) => noCameristShare || onlyFriends || noShare

/** Indexes of users, entries and orders that several areas share. Counts are worked out from them, never stored. */
export class Relations {
  readonly followersOf
  readonly followsOf
  readonly entriesOf
  /** By day: `2026-05-02`. */
  readonly entriesOn
  /** By category. */
  readonly seriesIn
  readonly likesOf
  readonly likesBy
  readonly commentsOf
  readonly commentsBy
  readonly feedbacksBy
  readonly sharesOf
  /** By series. */
  readonly storiesOf
  /** By order. */
  readonly storyOf
  /** By order: the works in which its photographer shows photos of it (guest pieces). */
  readonly guestPiecesOf
  /** By series, and by series and day: `s1007 2026-05-02`. */
  readonly salesOf
  readonly salesOn
  readonly ordersAsCustomer
  readonly ordersAsPhotographer
  /** By photographer: orders whose shoot takes time in the calendar. */
  readonly shootsOf
  readonly photosOf
  /** By customer: evaluations that photographers have written. */
  readonly ratingsOf
  readonly wishesOf
  readonly ticketsOf
  readonly membersOf
  readonly draftsOf
  readonly looseUploadsOf
  private readonly ordersInTime
  private readonly replacedOrders
  private readonly bannedAccounts
  private readonly closedAlbums

  constructor(
    private readonly store: Store,
    private readonly clock: Clock,
  ) {
    const { tables } = store
    this.followersOf = tables.follows.indexBy((follow) => follow.target)
    this.followsOf = tables.follows.indexBy((follow) => follow.follower)
    this.entriesOf = tables.entries.indexBy((entry) => entry.author)
    this.entriesOn = tables.entries.indexBy((entry) => dayText(entry.publishedAt))
    this.seriesIn = tables.entries.indexBy((entry) =>
      entry.kind === 'series' ? entry.form.category : undefined,
    ) as Lookup<Series>
    this.likesOf = tables.likes.indexBy((like) => like.target)
    this.likesBy = tables.likes.indexBy((like) => like.username)
    this.commentsOf = tables.comments.indexBy((comment) => comment.entryId)
    this.commentsBy = tables.comments.indexBy((comment) => comment.from)
    this.feedbacksBy = tables.feedbacks.indexBy((feedback) => feedback.username)
    this.sharesOf = tables.shares.indexBy((share) => share.entryId)
    this.storiesOf = tables.entries.indexBy((entry) =>
      entry.kind === 'story' ? entry.seriesId : undefined,
    ) as Lookup<Story>
    this.storyOf = tables.entries.indexBy((entry) =>
      entry.kind === 'story' ? entry.orderId : undefined,
    ) as Lookup<Story>
    this.guestPiecesOf = tables.entries.indexBy((entry) => (entry.kind === 'work' ? entry.orderId : undefined))
    this.closedAlbums = tables.albumRules.indexBy((rules) => (isClosed(rules) ? 'closed' : undefined))
    this.salesOf = tables.orders.indexBy((order) => (isSale(order) ? order.seriesId : undefined))
    this.salesOn = tables.orders.indexBy((order) =>
      isSale(order) ? `${order.seriesId} ${dayText(order.paidAt)}` : undefined,
    )
    this.ordersAsCustomer = tables.orders.indexBy((order) => order.customer)
    this.ordersAsPhotographer = tables.orders.indexBy((order) => order.photographer)
    this.shootsOf = tables.orders.indexBy((order) =>
      holdingTime.includes(order.status) && !isLost(order) ? order.photographer : undefined,
    )
    this.ordersInTime = tables.orders.indexBy((order) => (nextByClock(order) ? 'open' : undefined))
    this.replacedOrders = tables.orders.indexBy((order) => (gaveWay(order) ? 'replaced' : undefined))
    this.bannedAccounts = tables.accounts.indexBy(({ isBanned }) => (isBanned ? 'banned' : undefined))
    this.ratingsOf = tables.cameristEvaluations.indexBy(({ orderId }) => tables.orders.get(orderId)?.customer)
    this.wishesOf = tables.wishes.indexBy((wish) => wish.username)
    this.ticketsOf = tables.tickets.indexBy((ticket) => ticket.username)
    this.photosOf = tables.orderPhotos.indexBy((photo) => photo.orderId)
    this.membersOf = tables.memberships.indexBy((membership) => membership.circleId)
    this.draftsOf = tables.drafts.indexBy((draft) => draft.owner)
    this.looseUploadsOf = tables.looseUploads.indexBy((upload) => upload.owner)
  }

  allSeries = (): Series[] => this.seriesIn.values().flatMap((category) => this.seriesIn(category))

  /** Orders that go on by themselves when neither side acts. */
  waitingForTime = () => this.ordersInTime('open')
  replaced = () => this.replacedOrders('replaced')
  banned = () => this.bannedAccounts('banned')

  /**
   * The entry that a request names. Its id alone tells the kind, with one exception: a request for a story that sends the id of a series
   * means the story of `author` about that series.
   */
  findEntry(id: string, kind?: string, author?: string): Entry | undefined {
    const story =
      kind === entryKinds.story && author ? this.storiesOf(id).find((entry) => entry.author === author) : undefined
    return story ?? this.store.tables.entries.get(id)
  }

  /** The customer's evaluation of an order: the story with stars. An order may have other stories. */
  evaluationOf = (orderId: string): Story | undefined => this.storyOf(orderId).find(({ stars }) => stars)

  /**
   * The stories on the page of a series: of each order the newest evaluation, and the newest of its other stories. So one customer cannot
   * fill the page.
   */
  shownStoriesOf(seriesId: string): Story[] {
    const visible = this.storiesOf(seriesId).filter((story) => !this.isGone(story))
    return newestOfEach(visible, ({ orderId, stars }) => `${orderId} ${stars ? 'rated' : 'told'}`)
  }

  /** The stars that count for a series: the newest of each customer, even if the story was deleted. Sealed evaluations do not count yet. */
  starsOf(seriesId: string): Stars[] {
    const open = this.storiesOf(seriesId).filter((story) => story.stars && !this.isSealed(story))
    return newestOfEach(open, ({ author }) => author).flatMap(({ stars }) => stars ?? [])
  }

  /** Popularity, for rankings. */
  heatOf = ({ id }: Entry) => this.likesOf.count(id) + 3 * this.commentsOf.count(id)

  /** Taken down, or a sealed evaluation that this viewer may not read yet. No list shows such an entry, and it opens as deleted. */
  isGone(entry: Entry, viewer?: Account): boolean {
    return this.isTakenDown(entry) || (this.isSealed(entry) && viewer?.username !== entry.author)
  }

  /** The entry is deleted, its author is banned, or it is a work with photos that the customer does not allow to be shown. */
  isTakenDown(entry: Entry): boolean {
    const isOfBanned = this.store.tables.accounts.get(entry.author)?.isBanned === true
    const isForbidden = entry.kind === 'work' && entry.orderId !== undefined && this.isAlbumClosed(entry.orderId)
    return entry.isDeleted || isOfBanned || isForbidden
  }

  /** Works with photos of orders whose customers do not allow that any more. */
  forbiddenPieces = () => this.closedAlbums('closed').flatMap(({ orderId }) => this.guestPiecesOf(orderId))

  /** The customer does not let the photographer show the photos of their shoot. */
  isAlbumClosed(orderId: string): boolean {
    const rules = this.store.tables.albumRules.get(orderId)
    return rules !== undefined && isClosed(rules)
  }

  /** An evaluation is sealed until both sides have written theirs, or 15 days have passed. Until then only its author can read it. */
  isSealed(entry: Entry): boolean {
    if (entry.kind !== 'story' || !entry.stars) return false
    const haveBothWritten = this.store.tables.orders.get(entry.orderId)?.status === OrderStatus.ratedByBoth
    return !haveBothWritten && this.clock.now() - entry.publishedAt < evaluationPatience
  }

  /** The viewer has marked it as not interesting. */
  isHidden({ id }: Entry, viewer: Account | undefined): boolean {
    return viewer !== undefined && this.store.tables.dislikes.has(`${viewer.username} ${id}`)
  }
}

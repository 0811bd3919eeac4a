import type { BookingSource } from '../../src/agreed/BookingSource.ts'
import type { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { PayMode } from '../../src/agreed/payModes.ts'
import type { RefundReason } from '../../src/agreed/refundReasons.ts'
import type { Picture } from './pictures.ts'
import type { Package, SeriesForm } from './series.ts'

export type Side = 'customer' | 'photographer'

export interface RefundWish {
  askedAt: number
  /** Fen. */
  amount: number
  /** Text of the refund rule that gives the customer most. */
  clause: string
  choice: RefundReason
  otherReason: string
  /**
   * Set if the photographer has not agreed. `appeal`: the platform has decided. `ban`: one of the two was banned before a refund was asked
   * for.
   */
  cause?: 'appeal' | 'ban'
  /** For an appeal: when the order would have gone on by itself after the refusal. */
  decideBy?: number
}

/** The state of an order. It is written at each step, so what never changes is in its `Booking`. */
export interface Order {
  /** `yyyyMMddHHmmss` and a running number. */
  id: string
  customer: string
  photographer: string
  seriesId: string
  status: OrderStatus
  /** When it reached this status. Deadlines count from here. */
  changedAt: number
  /** The status that each side has last moved it to. The same request again is then no new step. */
  lastSteps: { [side in Side]?: OrderStatus }
  createdAt: number
  payUntil: number
  paidAt?: number
  paidBy?: PayMode
  /** When the booking was settled: paid, and accepted if the photographer wants to be asked. Only from then on can it be cancelled. */
  settledAt?: number
  beginsAt: number
  endsAt: number
  /** Fen. */
  total: number
  /** As the server has granted it: a phone only claims it. */
  activity: BookingSource
  /** The user whose link the customer came by. */
  sharer?: string
  refund?: RefundWish
  /** Number of the photographer's reason. */
  rejection?: string
  /** Ids of the uploads that are complete. */
  completeUploads?: string[]
  /** When the photographer has last deleted a photo that the customer could see. */
  trimmedAt?: number
  appeal?: { text: string; mobile: string }
  /** The photos are handed over outside the app. */
  isDeliveredElsewhere?: boolean
  /** The customer has removed it from the lists. */
  isPutAway?: boolean
}

/** A copy of what was booked, as it was then. It never changes. */
export interface Booking {
  orderId: string
  form: SeriesForm
  item: Package
  cover: Picture[]
  publishedAt: number
  figures: { sales: string; monthly: string; rate: string }
  /** Price of the package on that day, before any discount. Fen. */
  basic: number
}

/** A series on a user's wish list, with one package and time. */
export interface Wish {
  username: string
  seriesId: string
  packageNum: number
  beginsAt: number
  endsAt: number
  at: number
}

export type OrderPhotoKind = 'unedited' | 'refined' | 'clip' | 'refundProof' | 'appealProof'

export interface OrderPhoto {
  orderId: string
  kind: OrderPhotoKind
  picture: Picture
  /** Id of its upload. The photo counts once that is complete. */
  task?: string
}

/**
 * The photos that the photographer recommends for refining. They are not marked in `OrderPhoto`, so that a change writes one record,
 * however large the album is.
 */
export interface Recommendation {
  orderId: string
  /** Addresses of unedited photos. */
  urls: string[]
}

/** The photos that the customer wants refined, in the order chosen. */
export interface PhotoChoice {
  orderId: string
  photos: { url: string; requirement: string }[]
}

/** Who may show the photos of an order. `true` forbids. */
export interface AlbumRules {
  orderId: string
  noCameristShare: boolean
  onlyFriends: boolean
  noShare: boolean
}

export const newAlbumRules = (orderId: string): AlbumRules => ({
  orderId,
  noCameristShare: false,
  onlyFriends: false,
  noShare: false,
})

/** The photographer's evaluation of the customer. The customer's own one is a `Story`. */
export interface CameristEvaluation {
  orderId: string
  stars: number
  text: string
  at: number
}

export const orderTables = {
  orders: (order: Order) => order.id,
  bookings: (booking: Booking) => booking.orderId,
  wishes: ({ username, seriesId }: Wish) => `${username} ${seriesId}`,
  orderPhotos: ({ picture }: OrderPhoto) => picture.url,
  recommendations: (recommendation: Recommendation) => recommendation.orderId,
  choices: (choice: PhotoChoice) => choice.orderId,
  albumRules: (rules: AlbumRules) => rules.orderId,
  cameristEvaluations: (evaluation: CameristEvaluation) => evaluation.orderId,
}

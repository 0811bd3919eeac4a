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
  /** The rule that gives him most, in words. */
  clause: string
  choice: RefundReason
  otherReason: string
  /** Where the photographer has not agreed: the platform has decided, or nobody had asked and one of the two was banned. */
  cause?: 'appeal' | 'ban'
  /** Of an appeal: when the refusal would have ended by itself. */
  decideBy?: number
}

/** Where a booking stands. It is written at each step, so what never changes lies in its `Booking`. */
export interface Order {
  /** `yyyyMMddHHmmss` and a running number. */
  id: string
  customer: string
  photographer: string
  seriesId: string
  status: OrderStatus
  /** When it came there. What time does counts from here. */
  changedAt: number
  /** Where each side has moved it last: the same request again is no new step. */
  lastSteps: { [side in Side]?: OrderStatus }
  createdAt: number
  payUntil: number
  paidAt?: number
  paidBy?: PayMode
  /** When the shoot was settled: paid for, and accepted where the photographer wants to be asked. Only then can it be called off. */
  settledAt?: number
  beginsAt: number
  endsAt: number
  /** Fen. */
  total: number
  /** As it was granted. */
  activity: BookingSource
  /** Whose link the customer came by. */
  sharer?: string
  refund?: RefundWish
  /** Number of the photographer's reason. */
  rejection?: string
  /** Uploads whose last photo has come. */
  completeUploads?: string[]
  /** When the photographer has last deleted a photo that the customer could see. */
  trimmedAt?: number
  appeal?: { text: string; mobile: string }
  /** The photos are handed over outside the app. */
  isDeliveredElsewhere?: boolean
  /** The customer has taken it out of his lists. */
  isPutAway?: boolean
}

/** What was booked, as it was then. Written once. */
export interface Booking {
  orderId: string
  form: SeriesForm
  item: Package
  cover: Picture[]
  publishedAt: number
  figures: { sales: string; monthly: string; rate: string }
  /** The package on that day, before any discount. Fen. */
  basic: number
}

/** A series that somebody would like to book some day: one time for each series. */
export interface Wish {
  username: string
  seriesId: string
  packageNum: number
  beginsAt: number
  endsAt: number
  at: number
}

/** What a picture of an order is: for the customer to choose from, what came of it, or a proof for the platform. */
export type OrderPhotoKind = 'unedited' | 'refined' | 'clip' | 'refundProof' | 'appealProof'

export interface OrderPhoto {
  orderId: string
  kind: OrderPhotoKind
  picture: Picture
  /** The upload that it came with: it counts when that is complete. */
  task?: string
}

/** What the photographer suggests. Apart from the photos: a step writes what it changes, however big an album is. */
export interface Recommendation {
  orderId: string
  /** Addresses of unedited photos. */
  urls: string[]
}

/** The photos that the customer wants refined, in his order. */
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

/** What the photographer says about his customer. The customer's own words are a story. */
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

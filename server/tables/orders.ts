import type { Picture } from './pictures.ts'
import type { Package, SeriesForm } from './series.ts'

export type Side = 'customer' | 'photographer'

/** The codes that phones know: see the table of moves. */
export type OrderStatus =
  '1' | '3' | '4' | '5' | '6' | '8' | '10' | '11' | '12' | '13' | '14' | '15' | '16' | '20' | '31' | '32' | '33' | '34'

/** Alipay and WeChat. */
export type PayMode = 'p001' | 'p002'

export interface RefundWish {
  askedAt: number
  /** Fen. */
  amount: number
  /** The rule that gives him most, in words. */
  clause: string
  /** Number of the reason. */
  choice: string
  otherReason: string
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
  beginsAt: number
  endsAt: number
  /** Fen. */
  total: number
  /** The activity as it was granted: 2 direct sale, 3 a friend's link, 4 first order. */
  activity: string
  /** Whose link the customer came by. */
  sharer?: string
  refund?: RefundWish
  /** Number of the photographer's reason. */
  rejection?: string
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

/** What a photographer has delivered for an order. A picture is named by its address. */
export interface Album {
  orderId: string
  unedited: Picture[]
  refined: Picture[]
  clips: Picture[]
}

/** What has been picked from an album: apart from it, for an album may be big, and each step writes what it changes. */
export interface Selection {
  orderId: string
  /** Addresses of the unedited photos that the photographer recommends. */
  recommended: string[]
}

export const orderTables = {
  orders: (order: Order) => order.id,
  bookings: (booking: Booking) => booking.orderId,
  wishes: ({ username, seriesId }: Wish) => `${username} ${seriesId}`,
  albums: (album: Album) => album.orderId,
  selections: (selection: Selection) => selection.orderId,
}

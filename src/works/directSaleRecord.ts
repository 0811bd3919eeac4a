import { BookingSource } from '@/agreed/BookingSource'
import { AppGlobals } from '@/models/AppGlobals'
import type { Recommendation } from './openSeries'

/**
 * The photographer whose direct-sale link was opened last, and when (milliseconds; 0: never). A series of this photographer that is opened
 * within two minutes counts as a direct sale.
 */
export const directSaleRecord = { camerist_id: '', time: 0 }

const soon = 120_000

interface OpenedSeries extends Recommendation {
  camerist_id?: string
  isFirstOrder: boolean
}

/** The source that a booking of this series counts under. A series of another photographer ends a direct sale. */
export function settleSource(series: OpenedSeries): BookingSource {
  const { activityType: given, camerist_id, isFirstOrder, share_user, prefersDiscount } = series
  if (camerist_id !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  if (Date.now() < directSaleRecord.time + soon) return BookingSource.directSale
  const { none, usual, directSale, friendsLink, firstOrder } = BookingSource
  // A link of the viewer or of the series' photographer brings no cashback.
  const hasFriend = share_user && share_user !== camerist_id && share_user !== AppGlobals.currentUser?.username
  const isPromisedCashback = given === friendsLink && hasFriend && !prefersDiscount
  if (given === none || given === directSale || isPromisedCashback) return given
  // Settled anew at each load: the page may stay open beyond the first order, which ends the discount.
  if (isFirstOrder) return firstOrder
  return hasFriend && prefersDiscount ? friendsLink : usual
}

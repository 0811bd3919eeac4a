import { BookingSource } from '@/agreed/BookingSource'
import { AppGlobals } from '@/models/AppGlobals'

/**
 * The photographer whose direct-sale link was opened last, and when (milliseconds; 0: never). A series of this photographer that is opened
 * within two minutes counts as a direct sale.
 */
export const directSaleRecord = { camerist_id: '', time: 0 }

const soon = 120_000

interface Visit {
  camerist_id?: string
  isFirstOrder: boolean
  /** The user whose link was followed. */
  share_user?: string
}

/** The source that a booking counts under, if the series was opened with `given`. A series of another photographer ends a direct sale. */
export function settleSource(given: BookingSource, visit: Visit): BookingSource {
  const { camerist_id, isFirstOrder, share_user } = visit
  if (camerist_id !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  if (Date.now() < directSaleRecord.time + soon) return BookingSource.directSale
  const { usual, friendsLink, firstOrder } = BookingSource
  // A link of the viewer or of the series' photographer brings no cashback.
  const hasFriend = share_user && share_user !== camerist_id && share_user !== AppGlobals.currentUser?.username
  // Check `firstOrder`, too: the page may have stayed open since before the first order, which ends the discount.
  const isOrdinary = given === usual || given === firstOrder || (given === friendsLink && !hasFriend)
  if (isOrdinary) return isFirstOrder ? firstOrder : usual
  return given
}

import { BookingSource } from '@/agreed/BookingSource'
import { AppGlobals } from '@/models/AppGlobals'

/**
 * The photographer whose direct-sale link was opened last, and when (milliseconds; 0: never). A series of his that is
 * opened soon after counts as found through that link.
 */
export const directSaleRecord = { camerist_id: '', time: 0 }

const soon = 120_000

interface Visit {
  camerist_id?: string
  isFirstOrder: boolean
  /** Whose link led here. */
  share_user?: string
}

/** What holds for a series of this photographer, if it was opened with `given`. Another photographer's ends a direct sale. */
export function settleSource(given: BookingSource, visit: Visit): BookingSource {
  const { camerist_id, isFirstOrder, share_user } = visit
  if (camerist_id !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  if (Date.now() < directSaleRecord.time + soon) return BookingSource.directSale
  const { usual, friendsLink, firstOrder } = BookingSource
  // Nobody gets anything for what he recommends to himself, or for his own series.
  const hasFriend = share_user && share_user !== camerist_id && share_user !== AppGlobals.currentUser?.username
  // The discount ends with the first order, also on a page that has stayed open since.
  const isOrdinary = given === usual || given === firstOrder || (given === friendsLink && !hasFriend)
  if (isOrdinary) return isFirstOrder ? firstOrder : usual
  return given
}

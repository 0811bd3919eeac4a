import { AppGlobals } from '@/models/AppGlobals'

/** What brings a customer to a series: it decides the banner and the price of the booking. */
export enum SeriesActivityType {
  None,
  /** Share for a cashback; as long as nothing else is known. */
  Activity_1,
  /** A direct-sale link of the photographer. */
  Activity_2,
  /** A friend's recommendation. */
  Activity_3,
  /** The discount on a first order. */
  Activity_4,
}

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
export function settleActivity(given: SeriesActivityType, visit: Visit): SeriesActivityType {
  const { camerist_id, isFirstOrder, share_user } = visit
  if (camerist_id !== directSaleRecord.camerist_id) directSaleRecord.time = 0
  if (Date.now() < directSaleRecord.time + soon) return SeriesActivityType.Activity_2
  const { Activity_1, Activity_3, Activity_4 } = SeriesActivityType
  // Nobody gets anything for what he recommends to himself, or for his own series.
  const hasFriend = share_user && share_user !== camerist_id && share_user !== AppGlobals.currentUser?.username
  // The discount ends with the first order, also on a page that has stayed open since.
  const isOrdinary = given === Activity_1 || given === Activity_4 || (given === Activity_3 && !hasFriend)
  if (isOrdinary) return isFirstOrder ? Activity_4 : Activity_1
  return given
}

import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { ApiClient } from '@/net/ApiClient'

/** The fields of a series that the booking page needs. */
export const bookingTerms = (detail: SeriesPageRecord) => ({
  packagesList: detail.packages,
  camerist_id: detail.camerist_id,
  spu_id: detail.spu_id,
  schedule_range: detail.schedule_range,
  bookable: detail.bookable,
  can_not_reserve_days: detail.can_not_reserve_days,
  full_days: detail.full_days,
  price_float_days: detail.price_float_days,
  work_hours: detail.work_hours,
  workdays: detail.workdays,
})

/** Loads them anew. Undefined if that fails. */
export async function fetchBookingTerms(spu_id: string | undefined) {
  const { data } = await ApiClient.get('/works/series/', { spu_id })
  return data ? bookingTerms({ ...data, spu_id } as SeriesPageRecord) : undefined
}

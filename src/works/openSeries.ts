import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

export interface Recommendation {
  activityType?: BookingSource
  /** The user whose link was followed. */
  share_user?: string
  /** Whether a first order gets its discount rather than the cashback, which is less. */
  prefersDiscount?: boolean
}

/** After a booking by a friend's link or card, the customer and the friend get cashback. */
export const recommendedBy = (share_user: string | undefined): Recommendation =>
  share_user ? { activityType: BookingSource.friendsLink, share_user, prefersDiscount: true } : {}

/** Opens the page of a series. It closes by itself if the series has been deleted. */
export async function openSeries(spu_id: string | undefined, recommendation: Recommendation = {}) {
  const result = await navigator.push(RouteTable.seriesDetailPage, {
    goodDetailType: 'Order',
    spu_id,
    ...recommendation,
  })
  if (result === 'error') AlertDialogs.showSeriesDeletedDialog()
}

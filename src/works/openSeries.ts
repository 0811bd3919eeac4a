import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

interface Recommendation {
  activityType?: BookingSource
  /** Whose link led here. */
  share_user?: string
}

/** Whoever books by a friend's link or card gets something back, and so does the friend. */
export const recommendedBy = (share_user: string | undefined): Recommendation =>
  share_user ? { activityType: BookingSource.friendsLink, share_user } : {}

/** Opens a series to look at and to book. Its page closes by itself when the series has been deleted. */
export async function openSeries(spu_id: string | undefined, recommendation: Recommendation = {}) {
  const result = await navigator.push(RouteTable.seriesDetailPage, {
    goodDetailType: 'Order',
    spu_id,
    ...recommendation,
  })
  if (result === 'error') AlertDialogs.showSeriesDeletedDialog()
}

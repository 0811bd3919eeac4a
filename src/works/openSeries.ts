import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import type { SeriesActivityType } from './directSaleRecord'

interface Recommendation {
  activityType?: SeriesActivityType
  /** Whose link led here. */
  share_user?: string
}

/** Opens a series to look at and to book. Its page closes by itself when the series has been deleted. */
export async function openSeries(spu_id: string | undefined, recommendation: Recommendation = {}) {
  const result = await navigator.push(RouteTable.seriesDetailPage, {
    goodDetailType: 'Order',
    spu_id,
    ...recommendation,
  })
  if (result === 'error') AlertDialogs.showSeriesDeletedDialog()
}

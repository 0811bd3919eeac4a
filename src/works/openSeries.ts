import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

/** Opens a series to look at and to book. Its page closes by itself when the series has been deleted. */
export async function openSeries(spu_id: string | undefined) {
  const result = await navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Order', spu_id })
  if (result === 'error') AlertDialogs.showSeriesDeletedDialog()
}

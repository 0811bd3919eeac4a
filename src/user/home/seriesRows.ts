import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { SeriesProgressMark, SeriesPublishForm } from '@/publish/SeriesPublishForm'

/** The heading above the series that are off sale. */
export const offSale = '已下架'

export type SeriesRow = SeriesSummary | SeriesProgressMark | typeof offSale

/** The rows of a photographer's own list: series on sale, series off sale, and the unfinished new one. */
export function ownSeriesRows(series: SeriesSummary[]): SeriesRow[] {
  const resting = series.filter(({ is_online }) => is_online === '1')
  const mark = SeriesPublishForm.readProgressMark()
  return [
    ...series.filter(({ isOnSale }) => isOnSale),
    ...(resting.length > 0 ? [offSale as typeof offSale, ...resting] : []),
    ...(mark instanceof SeriesProgressMark ? [mark] : []),
  ]
}

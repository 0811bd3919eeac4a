import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { SeriesProgressMark, SeriesPublishForm } from '@/publish/SeriesPublishForm'

/** Between the series on sale and the others. */
export const offSale = '已下架'

export type SeriesRow = SeriesSummary | SeriesProgressMark | typeof offSale

/** The own list of a photographer: what is on sale, what is not, and what he is writing. */
export function ownSeriesRows(series: SeriesSummary[]): SeriesRow[] {
  const resting = series.filter(({ is_online }) => is_online === '1')
  const mark = SeriesPublishForm.readProgressMark()
  return [
    ...series.filter(({ is_online }) => is_online === '0'),
    ...(resting.length > 0 ? [offSale as typeof offSale, ...resting] : []),
    ...(mark instanceof SeriesProgressMark ? [mark] : []),
  ]
}

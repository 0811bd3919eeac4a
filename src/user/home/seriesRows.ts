import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { SeriesProgressMark, SeriesPublishForm } from '@/publish/SeriesPublishForm'

/** The heading above the series that are off sale. */
export const offSale = '已下架'

export type SeriesRow = SeriesSummary | SeriesProgressMark | typeof offSale

export const isOnSale = ({ is_online }: SeriesSummary) => is_online === '0'

/** The rows of a photographer's own list: series on sale, series off sale, and the unfinished new one. */
export function ownSeriesRows(series: SeriesSummary[]): SeriesRow[] {
  const resting = series.filter(({ is_online }) => is_online === '1')
  const mark = SeriesPublishForm.readProgressMark()
  return [
    ...series.filter(isOnSale),
    ...(resting.length > 0 ? [offSale as typeof offSale, ...resting] : []),
    ...(mark instanceof SeriesProgressMark ? [mark] : []),
  ]
}

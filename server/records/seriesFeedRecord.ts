import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { firstBookableDay } from '../orders/bookableDays.ts'
import type { Series } from '../tables/series.ts'
import { seriesFigures } from './seriesFigures.ts'
import { seriesSummary } from './seriesRecord.ts'
import { rounded } from './values.ts'

/** A series as it is found, nearby or by a search. `distance`: kilometres to the place asked about. */
export function seriesFeedRecord(server: Ground, series: Series, distance?: number) {
  const { store } = server
  const { form } = series
  const author = store.tables.accounts.get(series.author)
  const { is_online, ...summary } = seriesSummary(server, series)
  return {
    ...summary,
    camerist_id: series.author,
    nickname: author?.nickname ?? '',
    photo: author?.photo ?? '',
    style: form.style[0] ?? '',
    limit: [form.limit.provinceName, form.limit.cityName].filter(Boolean).join(','),
    price: summary.min_price,
    sales: seriesFigures(server, series).sales,
    status: '0',
    make_tm: form.make_tm,
    begin_tm: firstBookableDay(server, series),
    upload_tm: timeText(series.publishedAt),
    ...(distance === undefined ? {} : { spu_radius: rounded(distance) }),
  }
}

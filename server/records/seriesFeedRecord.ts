import type { LocalServer } from '../app.ts'
import { day, dayText, timeText, weekdayOf } from '../clock.ts'
import type { Series, SeriesForm } from '../tables/series.ts'
import { seriesFigures } from './seriesFigures.ts'
import { seriesSummary } from './seriesRecord.ts'
import { rounded } from './values.ts'

/** A series as it is found, nearby or by a search. `distance`: kilometres to the place asked about. */
export function seriesFeedRecord(server: LocalServer, series: Series, distance?: number) {
  const { store, clock } = server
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
    begin_tm: firstBookableDay(form, clock.now()),
    upload_tm: timeText(series.publishedAt),
    ...(distance === undefined ? {} : { spu_radius: rounded(distance) }),
  }
}

/** Empty when the schedule has run out. */
function firstBookableDay(form: SeriesForm, now: number): string {
  const [first = '', last = ''] = form.schedule_range.split(',')
  const daysOfNotice = Number(form.bookable.slice(-3))
  for (let time = now + daysOfNotice * day; dayText(time) <= last; time += day) {
    const text = dayText(time)
    const isWorkday = form.workdays.includes(weekdayOf(time))
    if (text >= first && isWorkday && !form.can_not_reserve_days.includes(text)) return text
  }
  return ''
}

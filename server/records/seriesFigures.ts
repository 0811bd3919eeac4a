import { day, dayText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Entry } from '../tables/entries.ts'
import type { Series } from '../tables/series.ts'
import { starsOf } from './userRecord.ts'
import { average } from './values.ts'

/** What a series has earned so far: worked out on reading, like all figures. */
export function seriesFigures(server: Ground, series: Series) {
  const { relations, clock } = server
  const stars = relations.storiesOf(series.id).flatMap((story) => starsOf(server, story)?.overall ?? [])
  const lastDays = Array.from({ length: 30 }, (_, days) => dayText(clock.now() - days * day))
  const satisfied = stars.filter((given) => given >= 4).length
  return {
    grade: String(average(stars) ?? 0),
    rate: String(stars.length === 0 ? 0 : Math.round((satisfied / stars.length) * 100)),
    monthly: String(lastDays.reduce((sum, text) => sum + relations.salesOn.count(`${series.id} ${text}`), 0)),
    sales: String(relations.salesOf.count(series.id)),
  }
}

export function priceRange({ form }: Series) {
  const prices = form.packages.map((item) => Number(item.basic_price))
  return { min_price: String(Math.min(...prices)), max_price: String(Math.max(...prices)) }
}

/** A photographer's place by orders ever paid in a category; 0 without any. */
export function rankBySales(server: Ground, photographer: string, category: string): number {
  const { accounts, entries } = server.store.tables
  const sales = new Map<string, number>()
  for (const entry of entries.all()) {
    if (entry.kind !== 'series' || entry.form.category !== category || accounts.get(entry.author)?.isBanned) continue
    sales.set(entry.author, (sales.get(entry.author) ?? 0) + server.relations.salesOf.count(entry.id))
  }
  const own = sales.get(photographer) ?? 0
  return own === 0 ? 0 : 1 + [...sales.values()].filter((count) => count > own).length
}

/** A series' place by the orders of the last 30 days in its category; none without any. */
export function placeByMonth(server: Ground, series: Series): number | undefined {
  const monthly = (one: Series) => Number(seriesFigures(server, one).monthly)
  const own = monthly(series)
  if (own === 0) return undefined
  const isRival = (entry: Entry): entry is Series =>
    entry.kind === 'series' && entry.form.category === series.form.category && !server.relations.isGone(entry)
  return 1 + server.store.tables.entries.all().filter((entry) => isRival(entry) && monthly(entry) > own).length
}

import { lastDays } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Series } from '../tables/series.ts'
import { average } from './values.ts'

function monthlySales({ relations, clock }: Ground, { id }: Series, days = lastDays(clock.now(), 30)): number {
  return days.reduce((sum, date) => sum + relations.salesOn.count(`${id} ${date}`), 0)
}

/** Ratings and sales of a series. Computed at each reading, like all figures. */
export function seriesFigures(server: Ground, series: Series) {
  const { relations } = server
  const stars = relations.starsOf(series.id).map(({ overall }) => overall)
  const satisfied = stars.filter((given) => given >= 4).length
  return {
    grade: String(average(stars) ?? 0),
    rate: String(stars.length === 0 ? 0 : Math.round((satisfied / stars.length) * 100)),
    monthly: String(monthlySales(server, series)),
    sales: String(relations.salesOf.count(series.id)),
  }
}

export function priceRange({ form }: Series) {
  const prices = form.packages.map((item) => Number(item.basic_price))
  return { min_price: String(Math.min(...prices)), max_price: String(Math.max(...prices)) }
}

/** A photographer's place by all sales in a category; 0 without any. */
export function rankBySales(server: Ground, photographer: string, category: string): number {
  const { store, relations } = server
  const sales = new Map<string, number>()
  for (const { id, author } of relations.seriesIn(category)) {
    if (store.tables.accounts.get(author)?.isBanned) continue
    sales.set(author, (sales.get(author) ?? 0) + relations.salesOf.count(id))
  }
  const own = sales.get(photographer) ?? 0
  return own === 0 ? 0 : 1 + [...sales.values()].filter((count) => count > own).length
}

/** A series' place by the sales of the last 30 days in its category; none without any. */
export function placeByMonth(server: Ground, series: Series): number | undefined {
  const { relations, clock } = server
  const days = lastDays(clock.now(), 30)
  const own = monthlySales(server, series, days)
  if (own === 0) return undefined
  // Compare total sales first: they are quick to count, and rule out most series.
  const isBefore = (rival: Series) =>
    relations.salesOf.count(rival.id) > own && !relations.isGone(rival) && monthlySales(server, rival, days) > own
  return 1 + relations.seriesIn(series.form.category).filter(isBefore).length
}

import type { Entry } from '../tables/entries.ts'

/** For sorting. Entries of one moment keep an order too, or pages would show some twice. */
export const newestFirst = (one: Entry, other: Entry) =>
  other.publishedAt - one.publishedAt || other.id.localeCompare(one.id, 'en', { numeric: true })

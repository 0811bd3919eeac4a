import type { Entry } from '../tables/entries.ts'

/** Made once: `localeCompare` would make one at each comparison. */
const { compare } = new Intl.Collator('en', { numeric: true })

/** For sorting. Entries of one moment keep an order too, or pages would show some twice. */
export const newestFirst = (one: Entry, other: Entry) =>
  other.publishedAt - one.publishedAt || compare(other.id, one.id)

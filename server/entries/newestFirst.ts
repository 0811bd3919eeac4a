import type { Entry } from '../tables/entries.ts'

/** Made once: `localeCompare` would make one at each comparison. */
const { compare } = new Intl.Collator('en', { numeric: true })

/** For sorting. Entries with the same time are sorted by id: in a changing order, two pages of a list could show the same entry. */
export const newestFirst = (one: Entry, other: Entry) =>
  other.publishedAt - one.publishedAt || compare(other.id, one.id)

/** The newest of each group. */
export function newestOfEach<T extends Entry>(entries: readonly T[], groupOf: (entry: T) => string): T[] {
  const newest = new Map<string, T>()
  for (const entry of entries) {
    const group = groupOf(entry)
    const known = newest.get(group)
    if (!known || newestFirst(entry, known) < 0) newest.set(group, entry)
  }
  return [...newest.values()]
}

/*
 * Two phones edit the same series: a three-way merge
 *
 * An edit sends the values that it has changed, and as `before` what they were when it began. Most values are replaced as a whole: the
 * last edit wins. Packages, days and other collections are merged entry by entry: else the phone that adds a package would bring back
 * the old price of another.
 *
 * The server merges an edit into the series in this way, and the phone an edit that was interrupted. Neither can rely on the types of
 * these values: one of an unexpected type counts as empty.
 */

type Values = Readonly<Record<string, unknown>>
/** The entries of a collection, by what identifies them. */
type Entries = Map<string, unknown>

interface Collection {
  open(value: unknown): Entries
  close(entries: Entries): unknown
  /** Merges an entry that was there before and still is. Without it, the last edit of the entry wins. */
  merge?: Merge
  /** Whether a new entry has arrived already: if the answer was lost, the phone sends it again. */
  isKnown?(entry: unknown, present: unknown): boolean
}

type Merge = (before: unknown, after: unknown, present: unknown) => unknown

const listIn = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

const answers: Collection = {
  open: (value) => new Map(listIn(value).map((answer) => [String(answer), answer])),
  close: (entries) => [...entries.values()],
}

const table: Collection = {
  open: (value) => new Map(Object.entries(Object(value))),
  close: (entries) => Object.fromEntries(entries),
}

/** A shoot lasts for hours or for days: one value in two fields. */
const lengthOf = (item: unknown) => {
  const { shoot_hour, shoot_day } = Object(item)
  return { shoot_hour, shoot_day }
}

const packages: Collection = {
  // A new one has no number yet.
  open: (value) => new Map(listIn(value).map((item, place) => [String(Object(item).num ?? `new ${place}`), item])),
  close: answers.close,
  merge: (before, after, present) => {
    const length = isSame(lengthOf(before), lengthOf(after)) ? {} : lengthOf(after)
    return { ...Object(mergeEntries(table, before, after, present)), ...length }
  },
  isKnown: (item, present) =>
    Object.entries(Object(item)).every(([key, value]) => isAlike(value, Object(present)[key])),
}

const collections: Readonly<Record<string, Collection>> = {
  packages,
  price_float_days: table,
  can_not_reserve_days: answers,
  server_limit: answers,
  members: answers,
  others: answers,
}

/** The server may have written "05" as "5". */
const isAlike = (one: unknown, other: unknown) => {
  const [text, there] = [one, other].map((value) => String(value ?? '').trim())
  return text === there || (text !== '' && Number(text) === Number(there))
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

function mergeEntries({ open, close, merge, isKnown }: Collection, ...versions: Parameters<Merge>): unknown {
  const [before, after, present] = versions.map(open) as [Entries, Entries, Entries]
  const merged = new Map(present)
  const added = [...present].filter(([key]) => !before.has(key)).map(([, entry]) => entry)
  for (const key of before.keys()) if (!after.has(key)) merged.delete(key)
  for (const [key, entry] of after) {
    if (isSame(before.get(key), entry)) continue
    if (!before.has(key) && added.some((there) => isKnown?.(entry, there))) continue
    merged.set(
      key,
      merge && before.has(key) && present.has(key) ? merge(before.get(key), entry, present.get(key)) : entry,
    )
  }
  return close(merged)
}

/** The present values with the changes merged in. A changed value that `before` does not have replaces the present one. */
export function mergeSeries(present: Values, changed: Values, before: Values = {}): Record<string, unknown> {
  const merged = Object.entries(changed).map(([key, value]) => {
    const collection = Object.hasOwn(before, key) && Object.hasOwn(collections, key) ? collections[key] : undefined
    return [key, collection ? mergeEntries(collection, before[key], value, present[key]) : value]
  })
  return { ...present, ...Object.fromEntries(merged) }
}

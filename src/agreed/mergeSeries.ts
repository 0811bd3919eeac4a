/*
 * Two phones at one series
 *
 * An edit tells what it has changed, and `before`, how that was when it began. Most of a series are single answers: the last one
 * counts. Packages, days and the like count one by one, so that who adds a package does not bring back the old price of another.
 *
 * The server puts an edit over the series in this way, and the phone an edit that was broken off. Both get these values from
 * outside: whatever has another form counts as empty.
 */

type Values = Readonly<Record<string, unknown>>
/** By what tells them apart. */
type Entries = Map<string, unknown>

interface Collection {
  open(value: unknown): Entries
  close(entries: Entries): unknown
  /** Of an entry that both have. Without it the last one counts here, too. */
  merge?: Merge
  /** Whether an entry without a name is one that has come already: its answer may have been lost, and it is sent again. */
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

/** A shoot lasts for hours or for days: one answer in two fields. */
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

/** The changed values as they are to be by now. What `before` does not name replaces all that is there. */
export function mergeSeries(present: Values, changed: Values, before: Values = {}): Record<string, unknown> {
  const merged = Object.entries(changed).map(([key, value]) => {
    const collection = Object.hasOwn(before, key) && Object.hasOwn(collections, key) ? collections[key] : undefined
    return [key, collection ? mergeEntries(collection, before[key], value, present[key]) : value]
  })
  return { ...present, ...Object.fromEntries(merged) }
}

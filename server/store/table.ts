/** Hears of each change, with a way to take it back. */
type Changed = (key: string, undo: () => void) => void

/** Finds the records that share a value. */
export interface Lookup<T> {
  (value: string): readonly T[]
  count(value: string): number
}

/** Records of one kind, by their key. To change a record, `put` a new one: the old one comes back if that cannot be kept. */
export class Table<T extends object> {
  private readonly records = new Map<string, T>()
  private readonly indexes: ((key: string, record: T | undefined) => void)[] = []

  constructor(
    private readonly keyOf: (record: T) => string,
    private readonly changed: Changed,
  ) {}

  get size() {
    return this.records.size
  }

  get(key: string): T | undefined {
    return this.records.get(key)
  }

  has(key: string): boolean {
    return this.records.has(key)
  }

  all(): T[] {
    return [...this.records.values()]
  }

  put(record: T): T {
    this.change(this.keyOf(record), record)
    return record
  }

  remove(key: string): boolean {
    if (!this.records.has(key)) return false
    this.change(key, null)
    return true
  }

  /** Keeps track of a value from now on: `const fansOf = follows.indexBy((follow) => follow.target)`. */
  indexBy(groupOf: (record: T) => string | undefined): Lookup<T> {
    const groups = new Map<string, Map<string, T>>()
    const placed = new Map<string, string>()
    const update = (key: string, record: T | undefined) => {
      const before = placed.get(key)
      const after = record && groupOf(record)
      if (before !== undefined && before !== after) {
        groups.get(before)?.delete(key)
        placed.delete(key)
      }
      if (record && after !== undefined) {
        const group = groups.get(after)
        if (group) group.set(key, record)
        else groups.set(after, new Map([[key, record]]))
        placed.set(key, after)
      }
    }
    for (const [key, record] of this.records) update(key, record)
    this.indexes.push(update)
    const find = (value: string) => [...(groups.get(value)?.values() ?? [])]
    return Object.assign(find, { count: (value: string) => groups.get(value)?.size ?? 0 })
  }

  private change(key: string, record: T | null) {
    const before = this.records.get(key) ?? null
    this.restore(key, record)
    this.changed(key, () => this.restore(key, before))
  }

  /** Puts a record in its place, or nothing, without a word to anybody. */
  restore(key: string, record: T | null) {
    if (record) this.records.set(key, record)
    else this.records.delete(key)
    for (const update of this.indexes) update(key, record ?? undefined)
  }
}

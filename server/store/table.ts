/** Called at each change, with a function that takes it back. */
type Changed = (key: string, undo: () => void, before?: object) => void

/** An index: finds the records that share a value. */
export interface Lookup<T> {
  (value: string): readonly T[]
  count(value: string): number
  /** The oldest record that `isWanted` accepts. The rest is not looked at. */
  first(value: string, isWanted: (record: T) => boolean): T | undefined
  /** All values that records have, in no order. */
  values(): string[]
}

type Groups = string | readonly string[] | undefined

const listOf = (groups: Groups): readonly string[] => (typeof groups === 'string' ? [groups] : (groups ?? []))

/**
 * Records of one kind in memory, by their key. To change a record, `put` a new object, and never change the old one: it comes back when the
 * transaction fails.
 */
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

  /**
   * Makes an index, which stays up to date: `const fansOf = follows.indexBy((follow) => follow.target)`. A record may have one value,
   * several, or none.
   */
  indexBy(groupsOf: (record: T) => Groups): Lookup<T> {
    const groups = new Map<string, Map<string, T>>()
    const placed = new Map<string, readonly string[]>()
    const leave = (value: string, key: string) => {
      const group = groups.get(value)
      group?.delete(key)
      if (group?.size === 0) groups.delete(value)
    }
    const update = (key: string, record: T | undefined) => {
      const before = placed.get(key)
      const after = record && listOf(groupsOf(record))
      for (const value of before ?? []) if (!after?.includes(value)) leave(value, key)
      if (record && after?.length) {
        for (const value of after) {
          const group = groups.get(value)
          if (group) group.set(key, record)
          else groups.set(value, new Map([[key, record]]))
        }
        placed.set(key, after)
      } else if (before) placed.delete(key)
    }
    for (const [key, record] of this.records) update(key, record)
    this.indexes.push(update)
    const find = (value: string) => [...(groups.get(value)?.values() ?? [])]
    return Object.assign(find, {
      count: (value: string) => groups.get(value)?.size ?? 0,
      first(value: string, isWanted: (record: T) => boolean) {
        for (const record of groups.get(value)?.values() ?? []) if (isWanted(record)) return record
        return undefined
      },
      values: () => [...groups.keys()],
    })
  }

  private change(key: string, record: T | null) {
    const before = this.records.get(key) ?? null
    this.restore(key, record)
    this.changed(key, () => this.restore(key, before), before ?? undefined)
  }

  /** Sets or deletes a record without reporting a change. */
  restore(key: string, record: T | null) {
    if (record) this.records.set(key, record)
    else this.records.delete(key)
    for (const update of this.indexes) update(key, record ?? undefined)
  }
}

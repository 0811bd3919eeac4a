/** Hears of each change, with a way to take it back. */
type Changed = (key: string, undo: () => void, before?: object) => void

/** Finds the records that share a value. */
export interface Lookup<T> {
  (value: string): readonly T[]
  count(value: string): number
  /** The one that was written first, of those that are wanted. It looks no further. */
  first(value: string, isWanted: (record: T) => boolean): T | undefined
  /** All that is shared by somebody, in no order. */
  values(): string[]
}

type Groups = string | readonly string[] | undefined

const listOf = (groups: Groups): readonly string[] => (typeof groups === 'string' ? [groups] : (groups ?? []))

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

  /**
   * Keeps track of a value from now on: `const fansOf = follows.indexBy((follow) => follow.target)`. A record may have several, and
   * none.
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

  /** Puts a record in its place, or nothing, without a word to anybody. */
  restore(key: string, record: T | null) {
    if (record) this.records.set(key, record)
    else this.records.delete(key)
    for (const update of this.indexes) update(key, record ?? undefined)
  }
}

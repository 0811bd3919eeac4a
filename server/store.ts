import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { type TableName, type Tables, tableKeys } from './tables.ts'

/** One line of the journal: the table, the key, and the record as it is from then on; null when it was removed. */
type JournalLine = [TableName, string, object | null]

type Journal = (key: string, record: object | null) => void

/** Finds the records that share a value. */
export type Lookup<T> = (value: string) => readonly T[]

/** Records of one kind, by their key. Change a record in place, then `put` it. */
export class Table<T extends object> {
  private readonly records = new Map<string, T>()
  private readonly indexes: ((key: string, record: T | undefined) => void)[] = []

  constructor(
    private readonly keyOf: (record: T) => string,
    private readonly journal: Journal,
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
    const key = this.keyOf(record)
    this.restore(key, record)
    this.journal(key, record)
    return record
  }

  remove(key: string): boolean {
    if (!this.records.has(key)) return false
    this.restore(key, null)
    this.journal(key, null)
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
    return (value) => [...(groups.get(value)?.values() ?? [])]
  }

  /** Takes over a line of the journal. */
  restore(key: string, record: T | null) {
    if (record) this.records.set(key, record)
    else this.records.delete(key)
    for (const update of this.indexes) update(key, record ?? undefined)
  }
}

type StoreTables = { readonly [Name in TableName]: Table<Tables[Name]> }

/**
 * Everything the server knows. It lives in memory; each change is appended to a journal, and a start reads that back. So
 * the state outlives a restart and a crash.
 */
export class Store {
  readonly tables: StoreTables
  /** No state was found in the folder: it begins with the demo data. */
  readonly isNew: boolean
  private readonly file: string
  private batch: string[] | undefined

  constructor(readonly folder: string) {
    mkdirSync(folder, { recursive: true })
    this.file = join(folder, 'store.jsonl')
    this.isNew = !existsSync(this.file)
    const names = Object.keys(tableKeys) as TableName[]
    this.tables = Object.fromEntries(names.map((name) => [name, this.makeTable(name)])) as unknown as StoreTables
    if (!this.isNew) this.read()
  }

  /** Many changes, written at once. */
  inOneGo(change: () => void) {
    this.batch = []
    try {
      change()
      if (this.batch.length > 0) appendFileSync(this.file, this.batch.join(''))
    } finally {
      this.batch = undefined
    }
  }

  private makeTable(name: TableName) {
    const keyOf = tableKeys[name] as (record: object) => string
    return new Table<object>(keyOf, (key, record) => this.write([name, key, record]))
  }

  private write(line: JournalLine) {
    const text = `${JSON.stringify(line)}\n`
    if (this.batch) this.batch.push(text)
    else appendFileSync(this.file, text)
  }

  private read() {
    const lines = readFileSync(this.file, 'utf8').split('\n')
    // What follows the last line break was cut off by a crash.
    lines.pop()
    for (const line of lines) {
      const [name, key, record] = JSON.parse(line) as JournalLine
      const table = this.tables[name] as Table<object> | undefined
      table?.restore(key, record)
    }
    this.compact(lines.length)
  }

  /** Writes the journal anew when most of it is history. */
  private compact(lineCount: number) {
    const entries = Object.entries(this.tables) as [TableName, Table<object>][]
    const recordCount = entries.reduce((sum, [, table]) => sum + table.size, 0)
    if (lineCount < recordCount * 2 + 1000) return
    const lines = entries.flatMap(([name, table]) => {
      const keyOf = tableKeys[name] as (record: object) => string
      return table.all().map((record) => `${JSON.stringify([name, keyOf(record), record])}\n`)
    })
    writeFileSync(`${this.file}.new`, lines.join(''))
    renameSync(`${this.file}.new`, this.file)
  }
}

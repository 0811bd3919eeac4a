import { appendFileSync, mkdirSync, readFileSync, renameSync, statSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { type TableName, type Tables, tableKeys } from '../tables/tables.ts'

/** One change: the table, the key, and the record as it is from then on; null when it was removed. */
type Change = [TableName, string, object | null]

/** One line of the journal: a change, or many records of one table that were put one after the other. */
type JournalLine = Change | [TableName, object[]]

interface Batch {
  changes: Change[]
  /** Take the changes back, one by one. */
  undo: (() => void)[]
  afterwards: (() => void)[]
}

type Journal = (key: string, record: object | null, undo: () => void) => void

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
    this.journal(key, record, () => this.restore(key, before))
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
  private batch: Batch | undefined

  constructor(readonly folder: string) {
    mkdirSync(folder, { recursive: true })
    this.file = join(folder, 'store.jsonl')
    this.isNew = sizeOf(this.file) === 0
    const names = Object.keys(tableKeys) as TableName[]
    this.tables = Object.fromEntries(names.map((name) => [name, this.makeTable(name)])) as unknown as StoreTables
    if (!this.isNew) this.read()
  }

  /** Many changes, written at once; none stays when one fails. Within another such run it belongs to that one. */
  inOneGo(change: () => void) {
    if (this.batch) return change()
    const batch: Batch = { changes: [], undo: [], afterwards: [] }
    this.batch = batch
    try {
      change()
      if (batch.changes.length > 0) this.append(linesOf(batch.changes))
    } catch (error) {
      for (const undo of batch.undo.reverse()) undo()
      throw error
    } finally {
      this.batch = undefined
    }
    for (const step of batch.afterwards) step()
  }

  /** For what must not be told before it is on disk. */
  whenWritten(step: () => void) {
    if (this.batch) this.batch.afterwards.push(step)
    else step()
  }

  private makeTable(name: TableName) {
    return new Table<object>(keyIn(name), (key, record, undo) => this.write([name, key, record], undo))
  }

  private write(change: Change, undo: () => void) {
    if (!this.batch) return this.inOneGo(() => this.write(change, undo))
    this.batch.changes.push(change)
    this.batch.undo.push(undo)
  }

  /** All or nothing: on a full disk half a line would stay, and spoil the next one. */
  private append(text: string) {
    const length = sizeOf(this.file)
    try {
      appendFileSync(this.file, text)
    } catch (error) {
      truncateSync(this.file, length)
      throw error
    }
  }

  private read() {
    const bytes = readFileSync(this.file)
    const end = bytes.lastIndexOf('\n') + 1
    // What follows the last line break was cut off by a crash. It must not stand before the next line.
    if (end < bytes.length) truncateSync(this.file, end)
    const lines = bytes.subarray(0, end).toString().split('\n').slice(0, -1)
    for (const line of lines) {
      const [name, keyOrRecords, record = null] = JSON.parse(line) as JournalLine
      const table = this.tables[name] as Table<object> | undefined
      if (typeof keyOrRecords === 'string') table?.restore(keyOrRecords, record)
      else for (const one of keyOrRecords) table?.restore(keyIn(name)(one), one)
    }
    this.compact(lines.length)
  }

  /** Writes the journal anew when most of it is history. */
  private compact(lineCount: number) {
    const entries = Object.entries(this.tables) as [TableName, Table<object>][]
    const recordCount = entries.reduce((sum, [, table]) => sum + table.size, 0)
    if (lineCount < recordCount * 2 + 1000) return
    const records = entries.flatMap(([name, table]) => table.all().map((one): Change => [name, keyIn(name)(one), one]))
    writeFileSync(`${this.file}.new`, linesOf(records))
    renameSync(`${this.file}.new`, this.file)
  }
}

const sizeOf = (file: string) => statSync(file, { throwIfNoEntry: false })?.size ?? 0

const keyIn = (name: TableName) => tableKeys[name] as (record: object) => string

/** Records put into one table after each other share a line: thousands of them are written and read in one go. */
function linesOf(changes: Change[]): string {
  const lines: JournalLine[] = []
  for (const [name, key, record] of changes) {
    const last = lines.at(-1)
    if (record === null) lines.push([name, key, null])
    else if (last?.[0] === name && Array.isArray(last[1])) last[1].push(record)
    else lines.push([name, [record]])
  }
  return lines.map((line) => `${JSON.stringify(line)}\n`).join('')
}

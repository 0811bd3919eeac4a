import { lookups, type TableName, type Tables, tableKeys } from '../tables/tables.ts'
import { Allowance } from './Allowance.ts'
import { DiskTable } from './DiskTable.ts'
import { RecordFile } from './RecordFile.ts'
import { Table } from './table.ts'

type OnDisk = keyof typeof lookups
type InMemory = Exclude<TableName, OnDisk>

type StoreTables = { readonly [Name in InMemory]: Table<Tables[Name]> } & {
  readonly [Name in OnDisk]: DiskTable<Tables[Name]>
}

/** Changes that are written together, or not at all. */
interface Batch {
  changes: { name: InMemory; key: string; undo(): void; before?: object }[]
  afterwards: (() => void)[]
}

/** Nothing may wait within a batch: others would write into it meanwhile. */
type AtOnce<Result> = Result extends PromiseLike<unknown> ? never : Result

/**
 * Everything the server knows. It lives in memory and is read from disk at the start; each change is written there before
 * anybody hears of it. So the state outlives a restart and a crash. What people write by the million stays on disk.
 */
export class Store {
  readonly tables: StoreTables
  private readonly file: RecordFile
  private batch: Batch | undefined
  private readonly allowance = new Allowance()

  constructor(readonly folder: string) {
    this.file = new RecordFile(folder)
    const names = Object.keys(tableKeys) as TableName[]
    this.tables = Object.fromEntries(names.map((name) => [name, this.makeTable(name)])) as unknown as StoreTables
    const inMemory = names.filter((name): name is InMemory => !(name in lookups))
    this.file.read(inMemory, (name, key, record) => this.tables[name as InMemory].restore(key, record as never))
  }

  /** Nothing has ever been written: the server begins with the demo data. */
  get isNew() {
    return this.file.isNew
  }

  /**
   * Many changes, written at once; none stays when one fails. A run within another belongs to that one: when it fails, it takes
   * back its own part, and the outer one may go on.
   */
  inOneGo<Result>(change: () => AtOnce<Result>): Result
  inOneGo<Result>(change: () => Result): Result {
    const outer = this.batch
    const batch = outer ?? { changes: [], afterwards: [] }
    const before = { changes: batch.changes.length, afterwards: batch.afterwards.length }
    this.batch = batch
    let result: Result
    try {
      result = this.file.inOneGo(() => {
        const result = atOnce(change())
        if (!outer) this.write(batch.changes)
        return result
      })
    } catch (error) {
      for (const { undo } of batch.changes.splice(before.changes).toReversed()) undo()
      batch.afterwards.splice(before.afterwards)
      throw error
    } finally {
      this.batch = outer
    }
    if (!outer) for (const step of batch.afterwards) step()
    return result
  }

  /** For what nobody has asked for, as a count of visitors: on a full disk it gets lost, and who only reads has his answer. */
  byTheWay(change: () => void) {
    try {
      this.inOneGo(change)
    } catch (error) {
      console.error(error)
    }
  }

  /** For what must not be told before it is on disk. */
  whenWritten(step: () => void) {
    if (this.batch) this.batch.afterwards.push(step)
    else step()
  }

  close() {
    this.file.close()
  }

  private makeTable(name: TableName) {
    const keyOf = tableKeys[name] as (record: object) => string
    if (name in lookups) return new DiskTable(this.file, name, keyOf)
    return new Table(keyOf, (key, undo, before) => {
      const change = { name: name as InMemory, key, undo, before }
      if (this.batch) this.batch.changes.push(change)
      else this.inOneGo(() => void this.batch?.changes.push(change))
    })
  }

  private write(changes: Batch['changes']) {
    const written = new Set<string>()
    for (const { name, key, before } of changes) {
      const place = `${name} ${key}`
      const record = this.tables[name].get(key)
      if (!written.has(place)) {
        this.allowance.take(before, record)
        this.file.write(name, key, record)
      }
      written.add(place)
    }
  }
}

function atOnce<Result>(result: Result): Result {
  if (!(result instanceof Promise)) return result
  result.catch(() => {})
  throw new Error('What is written in one go must not wait for anything')
}

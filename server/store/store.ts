import { callers } from '../callers.ts'
import { day, hour } from '../clock.ts'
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

/** Bytes that a record takes beside its text: its places in the lookups. */
const upkeep = 1000

/** How many bytes of memory a change takes. */
const growthOf = (before: object | undefined, after: object | undefined) =>
  after ? JSON.stringify(after).length - (before ? JSON.stringify(before).length : -upkeep) : 0

/** The changes of one transaction. */
interface Batch {
  changes: { name: InMemory; key: string; undo(): void; before?: object }[]
  afterwards: (() => void)[]
}

/** A transaction is synchronous: during an `await`, other requests would write into it. */
type AtOnce<Result> = Result extends PromiseLike<unknown> ? never : Result

/**
 * The database. Most tables live in memory, and are read from disk at the start. Each change is on disk before the request is answered, so
 * it outlives a restart or a crash. Tables that grow without a limit, such as chat messages, stay on disk.
 */
export class Store {
  readonly tables: StoreTables
  private readonly file: RecordFile
  private batch: Batch | undefined
  /**
   * For memory. The photos of a large wedding, with a note for each, take 10 MB; `basic` is enough to sign in, book and pay. The hour comes
   * first: what it refuses must not count for the day.
   */
  private readonly allowances = [
    new Allowance({ account: 20e6, address: 80e6, basic: 50e3 }, hour),
    new Allowance({ account: 40e6, address: 160e6, basic: 500e3 }, day),
  ]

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

  /** A transaction. A nested one that fails takes back its own changes only. */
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

  /** Writes that may fail, such as visitor counts: on a full disk the request still succeeds. */
  byTheWay(change: () => void) {
    try {
      this.inOneGo(change)
    } catch (error) {
      console.error(error)
    }
  }

  /** Runs `step` after the transaction was written: for messages and other effects that must not come if it fails. */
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
    let growth = 0
    for (const { name, key, before } of changes) {
      const place = `${name} ${key}`
      const record = this.tables[name].get(key)
      if (!written.has(place)) {
        if (callers.getStore()) growth += growthOf(before, record)
        this.file.write(name, key, record)
      }
      written.add(place)
    }
    for (const allowance of this.allowances) allowance.take(growth)
  }
}

function atOnce<Result>(result: Result): Result {
  if (!(result instanceof Promise)) return result
  result.catch(() => {})
  throw new Error('A transaction must not wait for anything: its function has to be synchronous')
}

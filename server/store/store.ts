import { type TableName, type Tables, tableKeys } from '../tables/tables.ts'
import { RecordFile } from './RecordFile.ts'
import { Table } from './table.ts'

type StoreTables = { readonly [Name in TableName]: Table<Tables[Name]> }

/** Changes that are written together, or not at all. */
interface Batch {
  changes: { name: TableName; key: string; undo(): void }[]
  afterwards: (() => void)[]
}

/** Nothing may wait within a batch: others would write into it meanwhile. */
type AtOnce<Result> = Result extends PromiseLike<unknown> ? never : Result

/**
 * Everything the server knows. It lives in memory and is read from disk at the start; each change is written there before
 * anybody hears of it. So the state outlives a restart and a crash.
 */
export class Store {
  readonly tables: StoreTables
  private readonly file: RecordFile
  private batch: Batch | undefined

  constructor(readonly folder: string) {
    this.file = new RecordFile(folder)
    const names = Object.keys(tableKeys) as TableName[]
    this.tables = Object.fromEntries(names.map((name) => [name, this.makeTable(name)])) as unknown as StoreTables
    this.file.read((name, key, record) => this.tables[name as TableName]?.restore(key, record as never))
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
    if (this.batch) return runWithin(this.batch, change)
    const batch: Batch = { changes: [], afterwards: [] }
    this.batch = batch
    let result: Result
    try {
      result = runWithin(batch, change)
      this.write(batch.changes)
    } finally {
      this.batch = undefined
    }
    for (const step of batch.afterwards) step()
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
    return new Table<object>(tableKeys[name] as (record: object) => string, (key, undo) => {
      const change = { name, key, undo }
      if (this.batch) this.batch.changes.push(change)
      else this.write([change])
    })
  }

  private write(changes: Batch['changes']) {
    if (changes.length === 0) return
    try {
      this.file.write((write) => {
        const written = new Set<string>()
        for (const { name, key } of changes) {
          const place = `${name} ${key}`
          if (!written.has(place)) write(name, key, this.tables[name].get(key))
          written.add(place)
        }
      })
    } catch (error) {
      takeBack(changes)
      throw error
    }
  }
}

function runWithin<Result>({ changes, afterwards }: Batch, change: () => Result): Result {
  const before = { changes: changes.length, afterwards: afterwards.length }
  try {
    const result = change()
    if (!(result instanceof Promise)) return result
    result.catch(() => {})
    throw new Error('What is written in one go must not wait for anything')
  } catch (error) {
    takeBack(changes.splice(before.changes))
    afterwards.splice(before.afterwards)
    throw error
  }
}

function takeBack(changes: Batch['changes']) {
  for (const { undo } of changes.toReversed()) undo()
}

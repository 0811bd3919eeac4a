import type Database from 'libsql'
import { lookups } from '../tables/tables.ts'
import { FolderError, openFolder, shape, shapeOf } from './openFolder.ts'

/** SQL for a field of a record. Always as text: else SQLite would use no index. */
export const field = (name: string) => `cast(json_extract(value, '$.${name}') as text)`

/** The SQLite database with the records of all tables. */
export class RecordFile {
  /** Nothing has ever been written. */
  readonly isNew: boolean
  private readonly database: Database.Database
  private readonly statements = new Map<string, Database.Statement>()

  constructor(private readonly folder: string) {
    const database = openFolder(folder)
    this.database = database
    if (shapeOf(database) === 0) {
      database.exec(`
        create table if not exists record (id integer primary key, kind text, key text, value text, unique (kind, key));
        pragma user_version = ${shape};
      `)
    }
    this.isNew = this.prepare('select 1 from record limit 1').get() === undefined
    this.makeIndexes()
  }

  /** Reads all records of these kinds, in the order in which they were first written. It skips those of other kinds, which may be many. */
  read(kinds: readonly string[], take: (kind: string, key: string, record: object) => void) {
    const wanted = `select id from record where kind in (${kinds.map((kind) => `'${kind}'`).join()})`
    const rows = this.database
      .prepare(`select kind, key, value from record where id in (${wanted}) order by id`)
      .raw()
      .iterate()
    for (const [kind, key, value] of rows as Iterable<[string, string, string]>) {
      try {
        take(kind, key, JSON.parse(value))
      } catch {
        throw new FolderError(`In ${this.folder} the record ${kind} ${key} cannot be read.`)
      }
    }
  }

  /** Records of one kind, by an SQL condition about `key`, `value` and its fields. */
  find(kind: string, condition: string, values: readonly unknown[]): object[] {
    const found = this.prepare(`select value from record where kind = '${kind}' and ${condition}`).all(...values)
    return (found as { value: string }[]).map(({ value }) => JSON.parse(value))
  }

  count(kind: string, condition: string, values: readonly unknown[]): number {
    const found = this.prepare(`select count(*) as count from record where kind = '${kind}' and ${condition}`)
    return (found.get(...values) as { count: number }).count
  }

  /** Writes a record; `undefined` deletes it. Wrap several changes in `inOneGo`. */
  write(kind: string, key: string, record: object | undefined) {
    if (!record) return void this.prepare('delete from record where kind = ? and key = ?').run(kind, key)
    const put = this.prepare(`insert into record (kind, key, value) values (?, ?, ?)
      on conflict (kind, key) do update set value = excluded.value`)
    put.run(kind, key, JSON.stringify(record))
  }

  /** A transaction, or a savepoint within the one that is under way: if `run` throws, its changes are rolled back. */
  inOneGo<Result>(run: () => Result): Result {
    const { database } = this
    database.exec('savepoint part')
    try {
      const result = run()
      database.exec('release part')
      return result
    } catch (error) {
      // SQLite may have ended the transaction itself, as on a full disk.
      if (database.inTransaction) database.exec('rollback to part; release part')
      throw error
    }
  }

  /** Releases the lock at once: `close` alone does not, because `libsql` closes the file only at the next garbage collection. */
  close() {
    const { database } = this
    if (!database.open) return
    database.exec(
      'pragma journal_mode = delete; pragma locking_mode = normal; begin; select * from record limit 1; commit',
    )
    database.close()
  }

  /**
   * Databases of earlier versions have no indexes. If they cannot be made, as on a full disk, queries are slower, but the server can start.
   */
  private makeIndexes() {
    try {
      for (const [kind, indexes] of Object.entries(lookups)) {
        for (const fields of indexes) {
          this.database.exec(`create index if not exists ${[kind, ...fields].join('_')}
            on record (kind, ${fields.map(field).join()}) where kind = '${kind}'`)
        }
      }
    } catch (error) {
      console.error(error)
    }
  }

  private prepare(sql: string): Database.Statement {
    const known = this.statements.get(sql) ?? this.database.prepare(sql)
    this.statements.set(sql, known)
    return known
  }
}

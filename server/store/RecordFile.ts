import type Database from 'libsql'
import { FolderError, openFolder, shape, shapeOf } from './openFolder.ts'

/** A record as it is from now on; undefined when it was removed. */
export type Write = (kind: string, key: string, record: object | undefined) => void

/** The records on disk. */
export class RecordFile {
  /** Nothing has ever been written. */
  readonly isNew: boolean
  private readonly database: Database.Database
  private statements: { put: Database.Statement; remove: Database.Statement } | undefined

  constructor(private readonly folder: string) {
    this.database = openFolder(folder)
    this.isNew = shapeOf(this.database) === 0
  }

  /** All records, in the order in which they were first written. */
  read(take: (kind: string, key: string, record: object) => void) {
    if (this.isNew) return
    const rows = this.database.prepare('select kind, key, value from record order by id').raw().iterate()
    for (const [kind, key, value] of rows as Iterable<[string, string, string]>) {
      try {
        take(kind, key, JSON.parse(value))
      } catch {
        throw new FolderError(`In ${this.folder} the record ${kind} ${key} cannot be read.`)
      }
    }
  }

  /** One transaction. */
  write(run: (write: Write) => void) {
    const { database } = this
    database.exec('begin immediate')
    try {
      const { put, remove } = this.prepare()
      run((kind, key, record) => (record ? put.run(kind, key, JSON.stringify(record)) : remove.run(kind, key)))
      database.exec('commit')
    } catch (error) {
      // SQLite may have ended the transaction itself, as on a full disk.
      if (database.inTransaction) database.exec('rollback')
      this.statements = undefined
      throw error
    }
  }

  /** The package lets a file go only when the garbage collector comes by: the lock has to end before. */
  close() {
    const { database } = this
    if (!database.open) return
    database.exec(
      'pragma journal_mode = delete; pragma locking_mode = normal; begin; select * from record limit 1; commit',
    )
    database.close()
  }

  /** The table and the number of its shape come with the first records: so a start that was broken off has left nothing. */
  private prepare() {
    if (this.statements) return this.statements
    this.database.exec(`
      create table if not exists record (id integer primary key, kind text, key text, value text, unique (kind, key));
      pragma user_version = ${shape};
    `)
    this.statements = {
      put: this.database.prepare(`insert into record (kind, key, value) values (?, ?, ?)
        on conflict (kind, key) do update set value = excluded.value`),
      remove: this.database.prepare('delete from record where kind = ? and key = ?'),
    }
    return this.statements
  }
}

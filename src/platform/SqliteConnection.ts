import initSqlite, { type Database, type SqlValue as PlainValue, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { AppLogger } from '@/core/AppLogger'
import type { Statement, StatementResult } from './SqlDatabase'

/** Schema version of a new file. A change of existing tables counts up from here. */
const firstVersion = 1

/** Sends SQLite's log to `AppLogger`, not to the console. SQLite reads its settings from this global variable. */
export function loadSqlite() {
  const log = (...parts: unknown[]) => AppLogger.warning(parts.join(' '), 'SQLite')
  Object.assign(globalThis, { sqlite3ApiConfig: { log, debug: log, warn: log, error: log } })
  return initSqlite()
}

/** An open database in this thread. */
export class SqliteConnection {
  constructor(
    private readonly sqlite: Sqlite3Static,
    private readonly database: Database,
  ) {
    // WAL is four times as fast as the default journal. It needs exclusive access to the file, which this window has.
    database.exec('pragma locking_mode = exclusive; pragma journal_mode = wal')
    if (database.selectValue('pragma user_version') === 0) database.exec(`pragma user_version = ${firstVersion}`)
  }

  static async inMemory() {
    const sqlite = await loadSqlite()
    return new SqliteConnection(sqlite, new sqlite.oo1.DB(':memory:'))
  }

  /** Several statements run as one transaction. */
  run(statements: readonly Statement[]): StatementResult[] {
    const runAll = () => statements.map((statement) => this.runOne(statement))
    try {
      return statements.length > 1 ? this.database.transaction(runAll) : runAll()
    } catch (error) {
      throw this.isFull(error) ? new DOMException((error as Error).message, 'QuotaExceededError') : error
    }
  }

  /** A full disk. I/O errors count, too: the browser tells SQLite only that it could not write. */
  private isFull(error: unknown): boolean {
    const { SQLite3Error, capi } = this.sqlite
    const codes: number[] = [capi.SQLITE_FULL, capi.SQLITE_IOERR]
    // The lowest byte is the kind of error, the upper bits are details.
    return error instanceof SQLite3Error && codes.includes(error.resultCode & 0xff)
  }

  private runOne([sql, values]: Statement): StatementResult {
    const rows = this.database.exec({
      sql,
      bind: values as PlainValue[] | undefined,
      rowMode: 'object',
      returnValue: 'resultRows',
    })
    const rowId = Number(this.sqlite.capi.sqlite3_last_insert_rowid(this.database))
    return { rows, changes: this.database.changes(), rowId }
  }
}

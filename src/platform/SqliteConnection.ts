import initSqlite, { type Database, type SqlValue as PlainValue, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { AppLogger } from '@/core/AppLogger'
import type { Statement, StatementResult } from './SqlDatabase'

/** A new file has the first schema. Whoever changes a table later counts on from here. */
const firstVersion = 1

/** SQLite reads its settings from this global place. Left alone it writes to the console. */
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
    // Four times as fast as the usual journal. It needs the file for itself, which it has.
    database.exec('pragma locking_mode = exclusive; pragma journal_mode = wal')
    if (database.selectValue('pragma user_version') === 0) database.exec(`pragma user_version = ${firstVersion}`)
  }

  static async inMemory() {
    const sqlite = await loadSqlite()
    return new SqliteConnection(sqlite, new sqlite.oo1.DB(':memory:'))
  }

  /** Several statements count together or not at all. */
  run(statements: readonly Statement[]): StatementResult[] {
    const runAll = () => statements.map((statement) => this.runOne(statement))
    try {
      return statements.length > 1 ? this.database.transaction(runAll) : runAll()
    } catch (error) {
      throw this.isFull(error) ? new DOMException((error as Error).message, 'QuotaExceededError') : error
    }
  }

  /** SQLite learns from a browser only that it could not write. Others tell a full phone by the error's name. */
  private isFull(error: unknown): boolean {
    const { SQLite3Error, capi } = this.sqlite
    const codes: number[] = [capi.SQLITE_FULL, capi.SQLITE_IOERR]
    // The upper bits tell more than is asked.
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

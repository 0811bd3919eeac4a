import type { SAHPoolUtil, Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { AppLogger } from '@/core/AppLogger'
import type { Statement, StatementResult } from './SqlDatabase'
import { loadSqlite, SqliteConnection } from './SqliteConnection'
import { answerQuestions } from './WorkerLink'

export type DatabaseQuestion = 'open' | readonly Statement[]
/** To `open`: where the data is stored from now on. "held": another window does not release the file. */
export type DatabaseAnswer = 'stored' | 'memory' | 'held' | StatementResult[]

const fileName = '/quovix.db'
const patience = 6000

const poolOptions = {
  directory: 'database',
  // By default a start that fails deletes the files, and every later one fails the same way.
  preserveOnInitFailure: true,
  forceReinitIfPreviouslyFailed: true,
}

let connection: SqliteConnection | undefined

const isHeld = (error: unknown) =>
  error instanceof DOMException && ['NoModificationAllowedError', 'InvalidStateError'].includes(error.name)

/** Replaces a corrupt file by an empty one: its data is lost anyway, and without a new file nothing could be stored again. */
async function openFile(sqlite: Sqlite3Static, pool: SAHPoolUtil): Promise<SqliteConnection> {
  const { SQLITE_CORRUPT, SQLITE_NOTADB } = sqlite.capi
  const database = new pool.OpfsSAHPoolDb(fileName)
  try {
    return new SqliteConnection(sqlite, database)
  } catch (error) {
    database.close()
    const code = error instanceof sqlite.SQLite3Error && error.resultCode
    if (code !== SQLITE_CORRUPT && code !== SQLITE_NOTADB) throw error
    AppLogger.warning(error, 'database begun anew')
    await pool.wipeFiles()
    return new SqliteConnection(sqlite, new pool.OpfsSAHPoolDb(fileName))
  }
}

async function open(): Promise<DatabaseAnswer> {
  const sqlite = await loadSqlite()
  const deadline = Date.now() + patience
  for (;;) {
    try {
      const pool = await sqlite.installOpfsSAHPoolVfs(poolOptions)
      connection = await openFile(sqlite, pool)
      return 'stored'
    } catch (error) {
      if (!isHeld(error)) {
        AppLogger.warning(error, 'database in memory')
        connection = new SqliteConnection(sqlite, new sqlite.oo1.DB(':memory:'))
        return 'memory'
      }
      if (Date.now() > deadline) return 'held'
      // Retry: after a reload, or when an older window has lost the lock, its files are released a moment later.
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  }
}

/** Reads the files regularly: Chromium deletes those of a private window after ten minutes without access, even open ones. */
setInterval(() => {
  try {
    // Without the first statement, SQLite would answer from its cache.
    connection?.run([['pragma shrink_memory'], ['select count(*) from sqlite_master']])
  } catch (error) {
    AppLogger.warning(error, 'database')
  }
}, 4 * 60_000)

answerQuestions((question: DatabaseQuestion) => (question === 'open' ? open() : connection?.run(question)))

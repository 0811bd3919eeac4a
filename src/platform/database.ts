import { BehaviorSubject } from 'rxjs'
import type { DatabaseAnswer, DatabaseQuestion } from './databaseWorker'
import { SqlDatabase, type Statement, type StatementResult } from './SqlDatabase'
import { WorkerLink } from './WorkerLink'

/*
 * One file, one window
 *
 * Everything that the app keeps in tables lies in "quovix.db", and one window at a time can have that file: the newest. It
 * steals a lock, by which the older window hears that it has lost the file. That one stops its worker at once, in the
 * middle of a transaction if need be: SQLite rolls that back when the file is opened again.
 */

/**
 * closed: not open yet. stored: open, and kept on the device. memory: open, but lost at a reload, since this browser has no
 * private files. elsewhere: another window has the file, and here nothing can be read or written until the page is reloaded.
 */
export type DatabaseState = 'closed' | 'stored' | 'memory' | 'elsewhere'

export const databaseState = new BehaviorSubject<DatabaseState>('closed')

export class DatabaseElsewhereError extends Error {
  constructor() {
    super('The database is open in another window')
  }
}

let opened: Promise<SqlDatabase> | undefined

/**
 * The app's database; the first call opens it. Ask each time instead of keeping it: another window may have taken it.
 * A `table` ("create table if not exists …") exists when the promise resolves.
 */
export async function openDatabase(table?: string): Promise<SqlDatabase> {
  if (databaseState.value === 'elsewhere') throw new DatabaseElsewhereError()
  opened ??= import.meta.env.SSR ? openInNode() : openInWorker()
  const database = await opened
  if (table) await database.ensureTable(table)
  return database
}

/** Whether the files can still be read. Empties SQLite's cache first, which could answer without them. */
const canRead = (link: WorkerLink<DatabaseQuestion, DatabaseAnswer>) =>
  link.ask([['pragma shrink_memory'], ['select count(*) from sqlite_master']]).then(
    () => true,
    () => false,
  )

/** Whether the browser has deleted the files, as in a private window whose timers were suspended. SQLite does not notice. */
async function areFilesGone(): Promise<boolean> {
  try {
    const root = await navigator.storage.getDirectory()
    const pool = await (await root.getDirectoryHandle('database')).getDirectoryHandle('.opaque')
    const { done } = await pool.keys().next()
    return done === true
  } catch (error) {
    return (error as Error).name === 'NotFoundError'
  }
}

/**
 * WebKit may take the files away from an open page: then nothing can be read or written until a new worker opens them again.
 * SQLite reports that like a full disk. On a full disk, reading still works, and the files must stay open: the browser could not
 * open them again.
 */
async function openInWorker(): Promise<SqlDatabase> {
  await firstPaint()
  let link = await startWorker()
  let renewing: Promise<void> | undefined
  const renew = async () => {
    // Waits for answers that are still on their way: else their statements, which are done, would be repeated.
    await link.ask([])
    link.end(new Error('The files have been taken away'))
    link = await startWorker()
    // The new files may be empty, or missing. A new `SqlDatabase` creates its tables again.
    opened = Promise.resolve(new SqlDatabase(run))
  }
  const run = async (statements: readonly Statement[]) => {
    await renewing
    const asked = link
    const again = async (error: Error) => {
      if (databaseState.value !== 'stored') throw error
      const isFull = error.name === 'QuotaExceededError'
      const hasFiles = !(await areFilesGone()) && (!isFull || (await canRead(asked)))
      if (hasFiles) throw error
      if (asked === link) {
        renewing ??= renew().finally(() => {
          renewing = undefined
        })
      }
      await renewing
      return link.ask(statements)
    }
    return (await asked.ask(statements).catch(again)) as StatementResult[]
  }
  return new SqlDatabase(run)
}

async function startWorker() {
  const worker = new Worker(new URL('./databaseWorker.ts', import.meta.url), { type: 'module' })
  const link = new WorkerLink<DatabaseQuestion, DatabaseAnswer>(worker)

  const lose = () => {
    if (link.ended || databaseState.value === 'memory') return
    link.end(new DatabaseElsewhereError())
    opened = undefined
    databaseState.next('elsewhere')
  }
  const asLongAsThePage = () => new Promise<void>(() => {})
  const losesIfStolen = (error: Error) => {
    if (error.name === 'AbortError') lose()
  }
  // The lock is missing over plain http, and refused where nothing may be stored: there are no files to share then, either.
  window.navigator.locks?.request('quovix.db', { steal: true }, asLongAsThePage).catch(losesIfStolen)

  try {
    const answer = await link.ask('open')
    if (answer === 'held') {
      lose()
      throw new DatabaseElsewhereError()
    }
    databaseState.next(answer as DatabaseState)
  } catch (error) {
    link.end(error as Error)
    opened = undefined
    throw error
  }
  return link
}

/** SQLite is large, and must not delay the first screen. A background window waits until the user looks at it. */
const firstPaint = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/** For tests: real SQL without a browser. */
async function openInNode(): Promise<SqlDatabase> {
  const { SqliteConnection } = await import('./SqliteConnection')
  const connection = await SqliteConnection.inMemory()
  databaseState.next('memory')
  return new SqlDatabase(async (statements) => connection.run(statements))
}

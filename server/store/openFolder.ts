import { existsSync, mkdirSync, renameSync } from 'node:fs'
import { join, resolve } from 'node:path'
import Database from 'libsql'

/**
 * Schema version. Raise it when stored records change, or for new demo data: the old folder is put aside, and the server starts with a new
 * one.
 */
export const shape = 8

/** A data folder cannot be used. The developer who starts the server reads the message. */
export class FolderError extends Error {}

/** Opens the database of a folder for this process alone. A folder with another schema version is renamed, and a new one begins. */
export function openFolder(path: string): Database.Database {
  // Removes a trailing slash: the name for an old folder is made from this one.
  const folder = resolve(path)
  const database = connect(folder)
  const found = shapeOf(database)
  const isOld = found === 0 ? existsSync(join(folder, 'store.jsonl')) : found !== shape
  if (!isOld) return database
  database.close()
  const aside = freeName(folder)
  renameSync(folder, aside)
  console.log(
    `The data in ${folder} is of another version. It was moved to ${aside}, and the server starts with new demo data.`,
  )
  return connect(folder)
}

/** The schema version of a database; 0 for a new one. */
export const shapeOf = (database: Database.Database) =>
  (database.pragma('user_version') as [{ user_version: number }])[0].user_version

function connect(folder: string): Database.Database {
  try {
    mkdirSync(folder, { recursive: true })
    const database = new Database(join(folder, 'store.db'), { timeout: 1000 })
    database.pragma('locking_mode = exclusive')
    database.pragma('journal_mode = wal')
    // A crash of the process loses nothing that was committed. A power cut may lose the last transactions, but never half of one.
    database.pragma('synchronous = normal')
    database.exec('begin exclusive; commit')
    return database
  } catch (error) {
    const isBusy = error instanceof Error && 'code' in error && error.code === 'SQLITE_BUSY'
    if (isBusy) throw new FolderError(`Another server uses the folder ${folder}: set QUOVIX_DATA to one of its own.`)
    throw new FolderError(
      `The database in ${folder} cannot be opened: ${error instanceof Error ? error.message : error}`,
    )
  }
}

function freeName(folder: string): string {
  const names = Array.from({ length: 1000 }, (_, index) => `${folder}-old${index === 0 ? '' : index + 1}`)
  const free = names.find((name) => !existsSync(name))
  if (!free) throw new FolderError(`There are too many old copies of ${folder}: delete some.`)
  return free
}

import { existsSync, mkdirSync, renameSync } from 'node:fs'
import { join, resolve } from 'node:path'
import Database from 'libsql'

/**
 * The number of the records' shape. Whoever changes what a stored record looks like, or adds demo data that others should
 * see, raises it: folders of another number are put aside, and the server begins anew.
 */
export const shape = 8

/** Why a folder cannot be used, in words for whoever has started the server. */
export class FolderError extends Error {}

/** Opens the database of a folder for this process alone. What an earlier version has left there makes room. */
export function openFolder(path: string): Database.Database {
  // Without a slash at its end: another name is made of it.
  const folder = resolve(path)
  const database = connect(folder)
  const found = shapeOf(database)
  const isOld = found === 0 ? existsSync(join(folder, 'store.jsonl')) : found !== shape
  if (!isOld) return database
  database.close()
  const aside = freeName(folder)
  renameSync(folder, aside)
  console.log(
    `The data in ${folder} is of another version: it lies in ${aside} now, and new demo data takes its place.`,
  )
  return connect(folder)
}

/** 0 as long as nothing has been written. */
export const shapeOf = (database: Database.Database) =>
  (database.pragma('user_version') as [{ user_version: number }])[0].user_version

function connect(folder: string): Database.Database {
  try {
    mkdirSync(folder, { recursive: true })
    const database = new Database(join(folder, 'store.db'), { timeout: 1000 })
    database.pragma('locking_mode = exclusive')
    database.pragma('journal_mode = wal')
    // What is acknowledged outlives the process; only a power cut may cost the last moments, never half a transaction.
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
  if (!free) throw new FolderError(`There is no room for another old copy of ${folder}.`)
  return free
}

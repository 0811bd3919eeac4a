import { filter, firstValueFrom, merge, timer } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { inTurn } from '@/core/inTurn'
import { randomCode } from '@/core/randomCode'
import { isLineBusy } from '@/net/transfer'
import { databaseState } from '@/platform/database'
import { appFiles, cachedImageFolder, cachedImagePath } from '@/platform/files'
import type { CacheFileResult } from './CacheFileEvent'
import { CacheObjectDao, type CacheObjectRecord } from './CacheObjectDao'
import { PreferencesStore } from './PreferencesStore'

const capacity = 200
const maximumAge = 30 * 24 * 3600_000
const cleanUpInterval = 10_000
/** The index opens after this delay, and then only when no requests are running: SQLite is large, and the first screens go first. */
const indexDelay = 10_000

/** Set once the cache of earlier versions was emptied: they also stored identity cards. */
const emptiedKey = 'imageCacheEmptied'

/** Begins with the time: this distinguishes it from the posters in the same folder. */
const newName = (extension: string) => `${Date.now()}${randomCode()}${extension}`
const isOwnName = (name: string) => /^\d{13}/.test(name)
const fileOf = (record: CacheObjectRecord) => cachedImagePath(record.relativePath)

/** A stored file may have been deleted since: by a clean-up in another window, or by the browser. */
async function isThere(file: Blob): Promise<boolean> {
  try {
    await file.slice(0, 1).arrayBuffer()
    return true
  } catch {
    return false
  }
}

/**
 * Finds the stored picture of an address: in memory if it was asked for before, else by the index on the phone. Writes run one
 * after the other in the background.
 */
export class CacheStore {
  private readonly known = new Map<string, CacheFileResult>()
  /** Looked up in the index since the start, found or not. */
  private readonly lookups = new Map<string, Promise<CacheFileResult | undefined>>()
  private readonly touched = new Set<string>()
  private readonly oneByOne = inTurn(1)
  private indexDue: Promise<unknown> | undefined
  private cleanUpTimer: ReturnType<typeof setTimeout> | undefined

  memoryFile(url: string): CacheFileResult | undefined {
    return this.known.get(url)
  }

  /** An index that is not open yet counts as a miss. */
  async lookup(url: string): Promise<CacheFileResult | undefined> {
    const known = this.known.get(url)
    if (known) {
      if (await isThere(known.file)) {
        this.touched.add(url)
        return known
      }
      this.forget(url)
    }
    if (databaseState.value !== 'stored' && databaseState.value !== 'memory') return undefined
    const lookup = this.lookups.get(url) ?? this.load(url)
    this.lookups.set(url, lookup)
    return lookup
  }

  /** Sets the file of an address. The promise resolves when it is stored, also when that has failed. */
  put(url: string, result: CacheFileResult, extension: string): Promise<void> {
    this.known.set(url, result)
    return this.run(async () => {
      try {
        await this.save(url, result, extension)
      } catch (error) {
        // Nothing can be stored: do not gather pictures in memory, the browser's own cache has them too.
        if (this.known.get(url) === result) this.forget(url)
        throw error
      }
    })
  }

  /** Deletes the file of an address. */
  remove(url: string) {
    this.known.delete(url)
    // The index has it until the job below has run: `lookup` must not find it there.
    this.lookups.set(url, Promise.resolve(undefined))
    this.run(async () => {
      const record = await this.findRecord(url)
      if (record) await this.removeAll([record])
    })
  }

  private async load(url: string): Promise<CacheFileResult | undefined> {
    try {
      const record = await CacheObjectDao.findByUrl(url)
      this.cleanUpTimer ??= setTimeout(() => this.run(() => this.cleanUp()), cleanUpInterval)
      const file = record && (await appFiles.read(fileOf(record)))
      if (file) {
        this.touched.add(url)
        if (!this.known.has(url)) this.known.set(url, { file, validTill: record.validTill, eTag: record.eTag })
      } else if (record) {
        await CacheObjectDao.deleteByIds([record.id])
      }
    } catch (error) {
      AppLogger.warning(error, 'CacheStore.load')
      this.lookups.delete(url)
    }
    return this.known.get(url)
  }

  /** Writes the new file, then its record, then deletes the old file: wherever this is interrupted, the record names a whole file. */
  private async save(url: string, result: CacheFileResult, extension: string) {
    const old = await this.findRecord(url)
    const isStored = old?.eTag !== undefined && old.eTag === result.eTag && (await appFiles.read(fileOf(old)))
    const relativePath = isStored ? old.relativePath : newName(extension)
    const path = cachedImagePath(relativePath)
    if (!isStored) await appFiles.write(path, result.file)
    await CacheObjectDao.upsert({ id: old?.id, url, relativePath, validTill: result.validTill, eTag: result.eTag })
    if (old && !isStored) await appFiles.remove(fileOf(old))

    const file = await appFiles.read(path)
    if (file && this.known.get(url) === result) this.known.set(url, { ...result, file })
  }

  private async findRecord(url: string) {
    this.indexDue ??= firstValueFrom(
      merge(
        databaseState.pipe(filter((state) => state !== 'closed')),
        timer(indexDelay, 1000).pipe(filter(() => !isLineBusy())),
      ),
    )
    await this.indexDue
    return CacheObjectDao.findByUrl(url)
  }

  private async cleanUp() {
    this.cleanUpTimer = undefined
    if (!PreferencesStore.getString(emptiedKey)) await this.empty()
    const touched = [...this.touched]
    this.touched.clear()
    await CacheObjectDao.touch(touched)
    const records = [
      ...(await CacheObjectDao.objectsOverCapacity(capacity)),
      ...(await CacheObjectDao.objectsOlderThan(maximumAge)),
    ]
    for (const record of records) this.forget(record.url)
    await this.removeAll(records)
    await this.removeStrays()
  }

  /** Deletes all records. `removeStrays` then deletes their files. */
  private async empty() {
    await CacheObjectDao.deleteAll()
    this.known.clear()
    this.lookups.clear()
    PreferencesStore.putString(emptiedKey, '1')
  }

  /** Deletes pictures without a record, which would fill the phone. A database in memory loses its records at each reload. */
  private async removeStrays() {
    const names = (await appFiles.list(cachedImageFolder)).filter(isOwnName)
    for (const name of await CacheObjectDao.findStrays(names)) await appFiles.remove(cachedImagePath(name))
  }

  private async removeAll(records: readonly CacheObjectRecord[]) {
    for (const record of records) await appFiles.remove(fileOf(record))
    await CacheObjectDao.deleteByIds(records.map((record) => record.id))
  }

  private forget(url: string) {
    this.known.delete(url)
    this.lookups.delete(url)
  }

  private run(job: () => Promise<void>): Promise<void> {
    return this.oneByOne(job).catch((error) => AppLogger.warning(error, 'CacheStore'))
  }
}

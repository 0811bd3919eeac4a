/*
 * Runs the cache against the database and the file storage, and moves fake timers over its two
 * delays of 10 seconds: one before the index opens, one before the clean-up. A lookup starts the
 * clean-up only when the database is open, so the order of the tests matters: the first needs it
 * closed, and the one about lost records does not open it itself.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { databaseState, openDatabase } from '@/platform/database'
import { appFiles, cachedImagePath } from '@/platform/files'
import { CacheObjectDao } from './CacheObjectDao'
import { CacheStore } from './CacheStore'
import { PreferencesStore } from './PreferencesStore'

const day = 24 * 3600_000

beforeEach(() => {
  // Marks the one-time emptying as done. Without this, a clean-up would first delete every record,
  // and the counts below would be wrong.
  PreferencesStore.putString('imageCacheEmptied', '1')
})
afterEach(() => {
  vi.useRealTimers()
})

it('does not wait for the index, and opens it after the first screens', async () => {
  // `setInterval` is faked as well because the `timer` of RxJS, which opens the index, runs on it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval'] })
  const cache = new CacheStore()
  expect(await cache.lookup('early')).toBeUndefined()
  const stored = cache.put('early', { file: new Blob(['early']), validTill: new Date() }, '.png')
  expect(databaseState.value).toBe('closed')
  await vi.advanceTimersByTimeAsync(10_000)
  await stored
  expect(await new CacheStore().lookup('early')).toBeDefined()
})

/** Stores a picture as it was some days ago. */
async function store(url: string, age: number) {
  await appFiles.write(cachedImagePath(url), new Blob([url]))
  await CacheObjectDao.upsert({ url, relativePath: url, validTill: new Date() })
  // `upsert` sets `touched` to the present time, so the age has to be written afterwards.
  const database = await openDatabase()
  await database.execute('update cacheObject set touched = ? where url = ?', [Date.now() - age * day, url])
}

// Columns: age in days, pictures stored, pictures left. In the first row, number 204 is looked up
// and becomes the newest; 0 to 198 stay with it, and 199 to 203 go.
it.each([
  ['the 200 pictures that were seen last', 1, 205, 200],
  ['no picture for more than 30 days', 31, 3, 1],
  ['no picture with a date in the future, from a wrong clock', -365, 3, 1],
])('keeps %s', async (_, age, count, left) => {
  const database = await openDatabase()
  await database.execute('delete from cacheObject')
  for (let i = 0; i < count; i++) await store(`${age}-${i}`, age + i / 1000)

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // The oldest has just been looked at: it stays.
  const oldest = `${age}-${count - 1}`
  expect(await new CacheStore().lookup(oldest)).toBeDefined()
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()

  const rows = () => database.query<{ url: string }>('select url from cacheObject order by touched desc')
  // The clean-up deletes files before their records, so once the count is right, the file checked
  // last is gone too.
  await vi.waitFor(async () => expect(await rows()).toHaveLength(left))
  expect(await rows()).toContainEqual({ url: oldest })
  expect(await appFiles.read(cachedImagePath(oldest))).toBeDefined()
  expect(await appFiles.read(cachedImagePath(`${age}-${count - 2}`))).toBeUndefined()
})

it('removes pictures whose record was lost, but no posters', async () => {
  const [picture, poster] = ['1767000000000a1b2c3.png', 'start-1.jpg'].map(cachedImagePath) as [string, string]
  for (const path of [picture, poster]) await appFiles.write(path, new Blob(['old']))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // Any address will do: a miss in the index also starts the clean-up.
  await new CacheStore().lookup('any')
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await vi.waitFor(async () => expect(await appFiles.read(picture)).toBeUndefined())
  expect(await appFiles.read(poster)).toBeDefined()
})

it('empties the cache of earlier versions once, because they also stored identity cards', async () => {
  PreferencesStore.putString('imageCacheEmptied', undefined)
  const name = '1767000000000a1b2c4.png'
  // At one day old and within the capacity, this picture would survive a normal clean-up.
  await store(name, 1)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await new CacheStore().lookup('any')
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await vi.waitFor(async () => expect(await appFiles.read(cachedImagePath(name))).toBeUndefined())
  expect(await new CacheStore().lookup(name)).toBeUndefined()
})

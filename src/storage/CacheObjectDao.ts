import { openDatabase } from '@/platform/database'

/** A file of the picture cache, and where it came from. */
export interface CacheObjectRecord {
  /** Unset until it has been stored. */
  id?: number
  url: string
  /** Its name in the folder of the cache. */
  relativePath: string
  validTill: Date
  eTag?: string
}

interface Row {
  _id: number
  url: string
  relativePath: string
  eTag: string | null
  validTill: number
}

const createTable = `create table if not exists cacheObject
  (_id integer primary key, url text, relativePath text, eTag text, validTill integer, touched integer)`

const fromRow = ({ _id, url, relativePath, eTag, validTill }: Row): CacheObjectRecord => ({
  id: _id,
  url,
  relativePath,
  validTill: new Date(validTill),
  eTag: eTag ?? undefined,
})

async function find(condition: string, ...values: (string | number)[]): Promise<CacheObjectRecord[]> {
  const database = await openDatabase(createTable)
  return (await database.query<Row>(`select * from cacheObject ${condition}`, values)).map(fromRow)
}

/** The index of the picture cache. "touched" is when a file was last stored or asked for. */
export const CacheObjectDao = {
  async findByUrl(url: string): Promise<CacheObjectRecord | undefined> {
    return (await find('where url = ? limit 1', url))[0]
  },

  /** All but the `capacity` files that were touched last. */
  objectsOverCapacity: (capacity: number) => find('order by touched desc limit 1000 offset ?', capacity),

  /** Also those with a date in the future, from a time when the phone's clock was wrong: they would never get old. */
  objectsOlderThan: (milliseconds: number) =>
    find('where abs(touched - ?) > ? order by touched desc limit 100', Date.now(), milliseconds),

  async deleteAll() {
    const database = await openDatabase(createTable)
    await database.execute('delete from cacheObject')
  },

  /** Which of these files have no record. */
  async findStrays(names: readonly string[]): Promise<string[]> {
    const database = await openDatabase(createTable)
    const strays = 'select value from json_each(?) where value not in (select relativePath from cacheObject)'
    return (await database.query<{ value: string }>(strays, [JSON.stringify(names)])).map(({ value }) => value)
  },

  async upsert({ id, url, relativePath, eTag, validTill }: CacheObjectRecord) {
    const database = await openDatabase(createTable)
    await database.execute(
      'insert or replace into cacheObject (_id, url, relativePath, eTag, validTill, touched) values (?, ?, ?, ?, ?, ?)',
      [id, url, relativePath, eTag, validTill.getTime(), Date.now()],
    )
  },

  async touch(urls: readonly string[]) {
    const database = await openDatabase(createTable)
    await database.execute('update cacheObject set touched = ? where url in (select value from json_each(?))', [
      Date.now(),
      JSON.stringify(urls),
    ])
  },

  async deleteByIds(ids: readonly (number | undefined)[]) {
    const database = await openDatabase(createTable)
    await database.execute('delete from cacheObject where _id in (select value from json_each(?))', [
      JSON.stringify(ids),
    ])
  },
}

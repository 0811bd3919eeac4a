import { beforeEach, expect, it, vi } from 'vitest'

beforeEach(() => {
  vi.resetModules()
})

it.each([
  { accounts: ['100000301'], offered: 1 },
  { accounts: ['100000301', '100000201'], offered: 0 },
])(
  'keeps camera shots from versions without owners: offers $offered if $accounts.length accounts have used the phone',
  async (row) => {
    const { openDatabase } = await import('@/platform/database')
    const { photoLibrary } = await import('./photoLibrary')
    const database = await openDatabase()
    for (const username of row.accounts) await database.execute(`create table chat_user_${username} (id integer)`)
    await database.execute(`create table albumAsset (_id integer primary key autoincrement, place integer,
    kind text, title text, type text, width integer, height integer, duration real, size integer, modified integer,
    origin text, stored integer not null default 0)`)
    for (const origin of ['Camera', 'phone'])
      await database.execute(
        `insert into albumAsset (place, kind, title, type, duration, size, origin, stored) values (1, 'image', ?, 'image/jpeg', 0, 9, ?, 1)`,
        [origin, origin],
      )
    photoLibrary.account = () => '100000301'
    expect(await photoLibrary.assets('Recent')).toHaveLength(row.offered)
    await photoLibrary.dropWithheld([])
    expect(await database.query('select title from albumAsset')).toEqual([{ title: 'Camera' }])
  },
)

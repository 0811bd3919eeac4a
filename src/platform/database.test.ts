/*
 * Runs real SQLite through openDatabase and checks what callers rely on: values and names survive
 * quoting, a transaction is applied completely or not at all, and lack of space has one
 * recognizable error name.
 */
import { expect, it } from 'vitest'
import { openDatabase } from './database'
import { quoteName } from './SqlDatabase'

/**
 * Both kinds of quotes: quoteName must double the inner ones, or the name would end early.
 */
const name = `chat_user_o'brien "x"`
const table = `create table if not exists ${quoteName(name)} (_id integer primary key, text text unique, data blob)`

it('stores values unchanged, whatever characters they and the table names contain', async () => {
  const database = await openDatabase(table)
  const text = `'); drop table x; -- "霁" 🌟`
  const { rowId, changes } = await database.execute(`insert into ${quoteName(name)} (text, data) values (?, ?)`, [
    text,
    new Uint8Array([0, 255]),
  ])
  expect({ rowId, changes }).toEqual({ rowId: 1, changes: 1 })
  expect(await database.query(`select text, data from ${quoteName(name)} where text = ?`, [text])).toEqual([
    { text, data: new Uint8Array([0, 255]) },
  ])
})

it('rolls a whole transaction back, the schema version too', async () => {
  const database = await openDatabase(table)
  // The broken statement comes last, so the version and the new table have already been set when
  // the second "same" violates the unique column.
  const broken = database.transaction([
    ['pragma user_version = 2'],
    ['create table half (a)'],
    [`insert into ${quoteName(name)} (text) values (?), (?)`, ['same', 'same']],
  ])
  await expect(broken).rejects.toThrow('UNIQUE')
  expect(await database.query('pragma user_version')).toEqual([{ user_version: 1 }])
  expect(await database.query(`select name from sqlite_schema where name = 'half'`)).toEqual([])
})

it('throws the same error on a full disk as files do', async () => {
  const database = await openDatabase(table)
  const [{ max_page_count: room } = {}] = await database.query<{ max_page_count: number }>('pragma max_page_count')
  // SQLite does not go below the current size, so the file merely can't grow, and 100,000
  // characters don't fit.
  await database.execute('pragma max_page_count = 1')
  const writing = database.execute(`insert into ${quoteName(name)} (text) values (?)`, ['x'.repeat(100_000)])
  await expect(writing).rejects.toHaveProperty('name', 'QuotaExceededError')
  // Gives the connection its room back for later statements.
  await database.execute(`pragma max_page_count = ${room}`)
})

import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { callers } from '../callers.ts'
import { lookups, type TableName, tableKeys } from '../tables/tables.ts'
import { startTestServer } from '../testing.ts'

/** More bytes than one account may store in an hour. */
const more = 'x'.repeat(21e6)

const inMemory = (Object.keys(tableKeys) as TableName[]).filter((name) => !(name in lookups))

it('limits what one caller can add to each table in memory', async () => {
  const { server } = await startTestServer()
  const { tables } = server.store
  const endless = inMemory.filter((name, place) => {
    const table = tables[name] as unknown as { all(): object[]; put(record: object): unknown }
    const [record = { id: 'x', pair: [], pictures: [] }] = table.all()
    try {
      callers.run({ address: String(place), name: '', account: String(place) }, () => {
        table.put({ ...record, more })
      })
      return true
    } catch (error) {
      return (error as { ret?: string }).ret !== Answer.tooManyTries
    }
  })
  expect(endless).toEqual([])
})

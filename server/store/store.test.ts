import { appendFileSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { Store } from './store.ts'

it('goes on after a crash in the middle of a line', () => {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const put = (name: string) => new Store(folder).tables.counters.put({ name, last: 1 })
  put('一')
  appendFileSync(join(folder, 'store.jsonl'), Buffer.from('["counters","二').subarray(0, -1))
  put('三')
  expect(new Store(folder).tables.counters.all().map(({ name }) => name)).toEqual(['一', '三'])
})

it('takes back what came before a change that fails', () => {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const store = new Store(folder)
  const { counters } = store.tables
  counters.put({ name: '一', last: 1 })
  const change = () => {
    counters.put({ name: '一', last: 2 })
    counters.put({ name: '二', last: 1 })
    counters.remove('一')
    throw new Error('no')
  }
  expect(() => store.inOneGo(change)).toThrow('no')
  expect(counters.all()).toEqual([{ name: '一', last: 1 }])
  expect(new Store(folder).tables.counters.all()).toEqual(counters.all())
})

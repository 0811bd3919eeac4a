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

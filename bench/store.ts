/*
 * Times a store in a temporary folder at two moments: while it takes changes one by one, and while
 * a second instance opens the same folder. The fill between them goes in as one transaction and is
 * not timed. The folder carries the records across, so the first instance is closed before the
 * second opens.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Store } from '../server/store/store.ts'
import type { Figure } from './Figure.ts'

const transactions = 5000
const records = 250_000

const seconds = (run: () => unknown): number => {
  const start = performance.now()
  run()
  return (performance.now() - start) / 1000
}

/** How long the server's store takes for small changes, and for a start with many records. */
export function benchStore(): Figure[] {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-bench-'))
  // The index makes each record different: the count checked after the second start relies on none
  // replacing another.
  const like = (index: number) => ({ username: String(index), target: 'w2001', at: index })
  try {
    const store = new Store(folder)
    const { likes } = store.tables
    const changing = seconds(() => {
      for (let index = 0; index < transactions; index++) likes.put(like(index))
    })
    store.inOneGo(() => {
      for (let index = transactions; index < records; index++) likes.put(like(index))
    })
    store.close()
    let read = 0
    const starting = seconds(() => (read = new Store(folder).tables.likes.size))
    if (read !== records) throw new Error(`${read} of ${records} records came back`)
    // Seconds become milliseconds per thousand changes: 2 s for 5,000 is 0.0004 s each, and times
    // 1e6 that gives 400.
    return [
      { name: '1,000 changes stored, one by one', value: (changing / transactions) * 1e6, limit: 500, unit: 'ms' },
      { name: 'Start of a server with 250,000 records', value: starting, limit: 3, unit: 's' },
    ]
  } finally {
    rmSync(folder, { recursive: true })
  }
}

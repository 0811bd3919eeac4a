/*
 * Checks the planted entries in two ways: a test server's data must have fixed totals and
 * extremes, and two fresh stores filled for different hours of one day must list their entries
 * alike. The exact totals make a change in the seeds show up here.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { dayText, hour, midnightBefore, minute } from '../clock.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import { Store } from '../store/store.ts'
import { startTestServer } from '../testing.ts'
import { plantSeeds } from './plantSeeds.ts'

it('plants long lists, too: many fans, many likes, many photos of one series', async () => {
  const { server } = await startTestServer()
  const { relations, store } = server
  const entries = store.tables.entries.all()
  const count = (kind: string) => entries.filter((entry) => entry.kind === kind && !entry.isDeleted).length
  expect(['series', 'work', 'article', 'story'].map(count)).toEqual([41, 181, 15, 75])
  expect(relations.entriesOf('100000202').filter((entry) => entry.kind === 'work')).toHaveLength(73)
  const likes = entries.filter((entry) => !entry.isDeleted).map((entry) => relations.likesOf.count(entry.id))
  likes.sort((one, other) => other - one)
  // The two highest counts are set exactly in plantRelations, and the last work is skipped there,
  // which gives the 0.
  expect([likes[0], likes[1], likes.at(-1)]).toEqual([1234, 999, 0])
  // The third place follows the falling curve: 1286 / 3 ** 0.7 is about 596, plus a few known
  // users.
  expect(likes[2]).toBeLessThan(999)
  expect(relations.followsOf('100000306')).toEqual([])
  const wall = entries.flatMap((entry) =>
    (entry.kind === 'work' || entry.kind === 'story') && entry.seriesId === 's1007' ? entry.pictures : [],
  )
  expect(wall).toHaveLength(130)
  const future = entries.filter((entry) => entry.publishedAt > server.clock.now())
  expect(future).toEqual([])
  // Chat cards are split at these.
  expect(JSON.stringify(entries.map((entry) => ('title' in entry ? entry.title : '')))).not.toMatch(/, |: /)
})

it('plants the same order of entries at every hour', () => {
  const orderAt = (hours: number) => {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-'))
    onTestFinished(() => rmSync(folder, { recursive: true }))
    // Each run gets its own folder, since plantSeeds expects an empty store.
    const store = new Store(folder)
    store.inOneGo(() => plantSeeds(store, midnightBefore(Date.now()) + hours * hour + minute))
    const entries = store.tables.entries.all().sort(newestFirst)
    // Times of day may differ between the runs, so just the id and the day are compared, in sorted
    // order.
    return entries.map(({ id, publishedAt }) => `${id} ${dayText(publishedAt)}`)
  }
  expect(orderAt(0)).toEqual(orderAt(17))
})

import { expect, it } from 'vitest'
import { day } from '../clock.ts'
import { evaluationPatience } from '../relations.ts'
import type { Story } from '../tables/entries.ts'
import type { Order } from '../tables/orders.ts'
import type { Series } from '../tables/series.ts'
import { startTestServer } from '../testing.ts'
import { seriesFigures } from './seriesFigures.ts'
import { photographerScore } from './userRecord.ts'

/** A series without orders and ratings, and functions that add some. */
async function start() {
  const { server, visitor } = await startTestServer()
  const { entries, orders } = server.store.tables
  const series = entries.get('s1034') as Series
  const [model] = orders.all()
  const story = entries.all().find((entry) => entry.kind === 'story')
  if (!model || story?.kind !== 'story') throw new Error('No order, or no story')
  const now = server.clock.now()
  const order = { ...model, seriesId: series.id, photographer: series.author, refund: undefined, total: 1_000_000_00 }
  const put = (id: string, change: Partial<Order>) => orders.put({ ...order, id, paidAt: now, ...change })
  const tell = (id: string, change: Partial<Story>) =>
    entries.put({ ...story, id, seriesId: series.id, isDeleted: false, orderId: id, publishedAt: now, ...change })
  return { server, visitor, series, now, put, tell }
}

it('counts no order that was called off, also where the photographer keeps a part', async () => {
  const { server, visitor, series, now, put } = await start()
  const best = async () => {
    const { data } = await visitor.get('/main/camerist_rank/', { rank_type: '1' })
    return [data[0].username === series.author, seriesFigures(server, series).monthly]
  }
  const refund = { askedAt: now, amount: 500_000_00, clause: '', choice: '0', otherReason: '' } as const
  const steps: [Partial<Order>, unknown[]][] = [
    [{ status: '1', paidAt: undefined }, [false, '0']],
    [{ status: '5' }, [true, '1']],
    [{ status: '31', refund }, [true, '1']],
    [{ status: '32', refund }, [false, '0']],
    [{ status: '20' }, [false, '0']],
  ]
  for (const [change, expected] of steps) {
    put('1', change)
    expect([change, await best()]).toEqual([change, expected])
  }
})

it('takes the newest rating of each customer, once it is visible', async () => {
  const { server, series, now, put, tell } = await start()
  const before = photographerScore(server, series.author)
  const rate = (id: string, author: string, given: number, more: Partial<Story> = {}) => {
    put(id, { status: '16' })
    tell(id, { author, stars: { overall: given, photographer: given, dresser: given, retouching: given }, ...more })
  }
  const grade = () => Number(seriesFigures(server, series).grade)
  for (const index of [1, 2, 3]) rate(`${index}`, '100000301', 5, { publishedAt: now - index * day })
  rate('4', '100000302', 2)
  expect(grade()).toBe(3.5)
  // The last rating of a customer counts, even if it is deleted.
  rate('5', '100000301', 1, { isDeleted: true })
  expect(grade()).toBe(1.5)
  expect(photographerScore(server, series.author)).not.toBe(before)
  rate('6', '100000302', 5)
  put('6', { status: '14' })
  expect(grade()).toBe(1.5)
  server.clock.advance(evaluationPatience)
  expect(grade()).toBe(3)
})

it('shows of each shoot its evaluation and one story besides, the newest', async () => {
  const { server, visitor, series, now, put, tell } = await start()
  put('1', { status: '16' })
  const stars = { overall: 5, photographer: 5, dresser: 5, retouching: 5 }
  tell('t1', { orderId: '1', publishedAt: now - 9, stars })
  for (const age of [3, 1, 2]) tell(`t2${age}`, { orderId: '1', publishedAt: now - age, stars: undefined })
  tell('t3', { orderId: '2', publishedAt: now - 4, stars: undefined })
  const shown = async () => {
    const { data } = await visitor.get('/comments/all_story/', { spu_id: series.id })
    return data.map(({ story_id }: { story_id: string }) => story_id)
  }
  expect(await shown()).toEqual(['t21', 't3', 't1'])
  const newest = server.store.tables.entries.get('t21') as Story
  server.store.tables.entries.put({ ...newest, isDeleted: true })
  expect(await shown()).toEqual(['t22', 't3', 't1'])
})

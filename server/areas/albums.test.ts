import { expect, it } from 'vitest'
import { startTestServer, Visitor } from '../testing.ts'

it('gives albums in pages with all of their photos, and all at once to phones that only ask for covers', async () => {
  const { address } = await startTestServer()
  const photographer = new Visitor(address)
  await photographer.login('100000201')
  const albums = async (window = {}) => (await photographer.get('/orders/total_album/', window)).data
  const photoCounts = (list: { refines: object[] }[]) => list.map(({ refines }) => refines.length)
  const all = await albums()
  const page = await albums({ range_begin: 0, range_end: 0 })
  expect(new Set(photoCounts(all))).toEqual(new Set([1]))
  expect(Math.min(...photoCounts(page))).toBeGreaterThan(1)
  expect(page.map(({ order_id }: { order_id: string }) => order_id)).toEqual(
    all.slice(0, 20).map(({ order_id }: { order_id: string }) => order_id),
  )
})

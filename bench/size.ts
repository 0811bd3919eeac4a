import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from '../server/createServer.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import type { Figure } from './Figure.ts'
import { processorTime } from './processorTime.ts'
import { growTenfold } from './tenfold.ts'

const rounds = 10
const tries = 10

const pages = {
  'first page of the home feed': '/main/recommend/?range_begin=0&range_end=20',
  'fifth page of the home feed': '/main/recommend/?range_begin=81&range_end=100',
  'list of circles': '/works/circles_base/?range_begin=0&range_end=20',
  'page of a circle': '/works/circles/?tag=西湖&status=1&range_begin=0&range_end=20',
  'page of stories': '/usr/my_story/?username=100000301&range_begin=0&range_end=20',
}

/** The CPU time of a request: the best of some rounds, for the garbage collector may run in the others. */
async function costOf({ http }: LocalServer, path: string): Promise<number> {
  const costs: number[] = []
  for (let round = 0; round < rounds; round++) {
    const time = await processorTime(async () => {
      for (let index = 0; index < tries; index++) {
        const { data } = (await http.inject(encodeURI(path))).json()
        if (!data?.length) throw new Error(`Empty answer from ${path}`)
      }
    })
    costs.push(time / tries)
  }
  return Math.min(...costs)
}

/** The compressed size of a long answer, against the plain one. */
async function sentShare({ http }: LocalServer): Promise<number> {
  const url = '/main/recommend/?range_begin=0&range_end=100'
  const sent = await http.inject({ url, headers: { 'accept-encoding': 'gzip' } })
  return sent.rawPayload.length / (await http.inject(url)).rawPayload.length
}

/** What a page costs in a service with ten times the demo data: as much as before, or nearly. */
export async function benchSize(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-bench-'))
  const server = await createServer({ folder })
  try {
    const measure = async () => {
      const costs = new Map<string, number>()
      for (const [name, path] of Object.entries(pages)) costs.set(name, await costOf(server, path))
      return costs
    }
    await measure()
    const early = await measure()
    growTenfold(server)
    const late = await measure()
    const costs = [...late].map(([name, cost]) => ({
      name: `With ten times the data, a ${name}`,
      value: cost / (early.get(name) ?? Number.NaN),
      limit: 2,
      unit: '×',
    }))
    return [...costs, { name: 'Sent of a long answer', value: (await sentShare(server)) * 100, limit: 25, unit: '%' }]
  } finally {
    await server.close()
    rmSync(folder, { recursive: true })
  }
}

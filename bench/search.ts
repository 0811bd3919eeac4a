/*
 * Measures the CPU time of searches against a server with 2,000 works and again with 20,000. The
 * server runs in this process on a temporary folder, and its own works are copied until the wanted
 * number is reached. Each measurement is the median of several tries over all `searches`, and the
 * two medians give both the time per search and its growth.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from '../server/createServer.ts'
import type { Figure } from './Figure.ts'
import { processorTime } from './processorTime.ts'

const works = 2000
const tries = 7

/** Words that are found in different ways: as typed, by pairs of characters, and only by what is similar. */
const searches = ['keywords=胶片', 'keywords=杭州汉服旅拍&sort_by=hot_cnt', 'keywords=宝宝骑马 330106']

const median = (values: number[]) => values.sort((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0

/** Searching in a service that grows: the time may grow with it, not faster. */
export async function benchSearch(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-bench-'))
  const server = await createServer({ folder })
  try {
    const { entries } = server.store.tables
    const models = entries.all().filter((entry) => entry.kind === 'work')
    const growTo = (count: number) =>
      server.store.inOneGo(() => {
        // Counting starts after the works already there: with 50 of them, growing to 2,000 adds
        // 1,950. The second call goes over the same ids again before it reaches new ones. Each
        // copy is dated `index` seconds before its model, so copies of one work differ in age.
        for (let index = models.length; index < count; index++) {
          const model = models[index % models.length]
          if (model) entries.put({ ...model, id: `w${100_000 + index}`, publishedAt: model.publishedAt - index * 1000 })
        }
      })
    const measure = async () => {
      const times: number[] = []
      for (let index = 0; index < tries; index++) {
        const time = await processorTime(async () => {
          for (const query of searches) {
            const url = `/search/search_works/?${encodeURI(query)}&range_begin=0&range_end=19`
            // `inject` hands the request to the server inside this process, which is why the CPU
            // time of the process includes the search.
            const { data } = (await server.http.inject(url)).json()
            // A search without results could be quick for the wrong reason, so it ends the run.
            if (data.length === 0) throw new Error(`Nothing found by ${query}`)
          }
        })
        times.push(time)
      }
      return median(times)
    }
    growTo(works)
    // The first searches also read the map.
    await measure()
    const few = await measure()
    growTo(10 * works)
    const many = await measure()
    // One measurement covers all three searches, so 600 ms means 200 ms for each. The works grow
    // tenfold, and the limit of 12 leaves a little room above that.
    return [
      { name: 'A search in 20,000 works', value: many / searches.length, limit: 300, unit: 'ms' },
      { name: 'A search in 20,000 works, against 2,000', value: many / few, limit: 12, unit: '×' },
    ]
  } finally {
    // The server is closed before its folder is removed, also when a search has thrown.
    await server.close()
    rmSync(folder, { recursive: true })
  }
}

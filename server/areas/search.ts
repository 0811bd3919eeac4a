import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { entryRecord } from '../records/entryRecord.ts'
import { seriesFeedRecord } from '../records/seriesFeedRecord.ts'
import { userRecord } from '../records/userRecord.ts'
import { plainText } from '../search/findByWords.ts'
import { readText } from '../search/readKeywords.ts'
import { photographersNear, searchUsers } from '../search/searchPeople.ts'
import { searchSeries } from '../search/searchSeries.ts'
import { searchWorks } from '../search/searchWorks.ts'

/** Chosen by the operator of the service. */
const hintWords = ['文艺写真', '海边婚纱', '毕业季合影', '日系胶片', '古风汉服', '宝宝百天照']
const hotWords = ['毕业照', '西湖', '胶片', '情侣写真', '海边', '汉服', '旅拍', '亲子']

const mostTags = 20

export function searchArea(server: LocalServer) {
  const { circles } = server.store.tables

  server.on('GET', '/search/search_banner/', 'guest', () => hintWords)

  server.on('GET', '/search/hotsearch/', 'guest', () => hotWords)

  server.on('GET', '/search/around_camerist/', 'guest', (call) =>
    photographersNear(server, call.optionalText('limit') ?? ''),
  )

  server.on('GET', '/search/suggest_tag/', 'guest', (call) => {
    const wanted = readText(call, 'tag')
    const figuresOf = server.circles.figures()
    return circles
      .all()
      .map((circle) => ({ circle, plain: plainText(circle.name) }))
      .filter(({ plain }) => plain.includes(wanted))
      .map(({ circle, plain }) => ({ ...circle, isExact: plain === wanted, entries: figuresOf(circle).entries }))
      .sort((one, other) => Number(other.isExact) - Number(one.isExact) || other.entries - one.entries)
      .slice(0, mostTags)
      .map(({ name }) => name)
  })

  server.on('GET', '/search/search_camerist/', 'guest', (call) =>
    pageOf(call, searchUsers(server, call)).map((account) => userRecord(server, account, call.account)),
  )

  server.on('GET', '/search/search_works/', 'guest', (call) =>
    pageOf(call, searchWorks(server, call)).map((work) => entryRecord(server, work, call.account)),
  )

  server.on('GET', '/search/mainsearch/', 'guest', (call) =>
    pageOf(call, searchSeries(server, call)).map((series) => seriesFeedRecord(server, series)),
  )
}

import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import type { LocalServer } from '../LocalServer.ts'
import { fullDays } from '../orders/bookableDays.ts'
import { isFirstOrder } from '../orders/firstOrder.ts'
import { pageOf } from '../paging.ts'
import { entryRecord } from '../records/entryRecord.ts'
import { imageRecord } from '../records/imageRecord.ts'
import { seriesRecord } from '../records/seriesRecord.ts'
import { flag } from '../records/values.ts'

/** One series, with its works and evaluations. */
export function seriesArea(server: LocalServer) {
  const { store, relations } = server

  server.on('GET', '/works/series/', 'guest', (call) => {
    const series = store.tables.entries.get(call.optionalText('spu_id') ?? '')
    if (series?.kind !== 'series' || relations.isGone(series)) throw new Refusal(Answer.seriesDeleted, '摄影服务已删除')
    const record = seriesRecord(server, series)
    // The editor sends `can_not_reserve_days` back, so the photographer gets the closed days without the full ones.
    if (series.author === call.account?.username) return record
    const full = fullDays(server, series, call.account?.username)
    return {
      ...record,
      can_not_reserve_days: [...record.can_not_reserve_days, ...full.days],
      full_days: Object.fromEntries(record.packages.map((item) => [item.num, full.daysFor(item)])),
    }
  })

  server.on('GET', '/activity/a4_is_first_order/', 'guest', (call) => {
    const username = call.account?.username
    const photographer = store.tables.entries.get(call.text('spu_id'))?.author ?? ''
    if (!username || username === photographer) return flag(false)
    return flag(isFirstOrder(server, username, photographer))
  })

  server.on('GET', '/works/series_wall/', 'guest', (call) => {
    const id = call.text('spu_id')
    const works = store.tables.entries
      .all()
      .filter((entry) => entry.kind === 'work' && entry.seriesId === id && !relations.isGone(entry))
    const entries = [...works, ...relations.shownStoriesOf(id)].sort(newestFirst)
    const pictures = entries.flatMap((entry) => ('pictures' in entry ? entry.pictures : []))
    return pageOf(call, pictures).map(imageRecord)
  })

  server.on('GET', '/comments/all_story/', 'guest', (call) => {
    const stories = relations.shownStoriesOf(call.text('spu_id')).sort(newestFirst)
    return pageOf(call, stories).map((story) => entryRecord(server, story, call.account))
  })
}

import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import type { LocalServer } from '../LocalServer.ts'
import { distanceBetween, pointOf } from '../map/distance.ts'
import { pageOf } from '../paging.ts'
import { coversOf, entryRecord } from '../records/entryRecord.ts'
import { seriesFeedRecord } from '../records/seriesFeedRecord.ts'
import type { Entry } from '../tables/entries.ts'

/** What the home tab shows. */
export function feedsArea(server: LocalServer) {
  const { relations } = server

  const isShown = (entry: Entry) =>
    entry.kind !== 'post' &&
    !(entry.kind === 'series' && !entry.isOnSale) &&
    !relations.isGone(entry) &&
    coversOf(server, entry).length > 0

  /** Without entries that the caller has marked as not interesting. */
  const entriesFor = ({ account }: Call, entries: readonly Entry[]) =>
    entries.filter((entry) => isShown(entry) && !relations.isHidden(entry, account))

  server.on('GET', '/main/recommend/', 'guest', (call) => {
    const recommendedOn = (day: string) =>
      entriesFor(call, relations.entriesOn(day))
        // Own articles come, too: one that is in no circle can be deleted only here.
        .filter(({ kind, author }) => kind === 'article' || author !== call.account?.username)
        .map((entry) => ({ entry, heat: relations.heatOf(entry) }))
        .sort((one, other) => other.heat - one.heat || newestFirst(one.entry, other.entry))
        .map(({ entry }) => entry)
    const days = relations.entriesOn.values().sort().reverse()
    return pageOf(call, mixAuthors(days, recommendedOn)).map((entry) => entryRecord(server, entry, call.account))
  })

  server.on('GET', '/main/dynamic_range/', 'guest', (call) => {
    // Not `signedOut`: the tab itself offers the login.
    if (!call.account) throw new Refusal(Answer.gone, '未登录')
    const entries = relations.followsOf(call.account.username).flatMap(({ target }) => relations.entriesOf(target))
    return pageOf(call, entriesFor(call, entries).sort(newestFirst)).map((entry) =>
      entryRecord(server, entry, call.account),
    )
  })

  server.on('GET', '/main/around_recommend/', 'guest', (call) => {
    const place = { latitude: call.number('lat'), longitude: call.number('lon') }
    const radius = call.optionalNumber('radius') ?? 50
    const near = relations
      .allSeries()
      .filter(isShown)
      .map((series) => ({ series, distance: distanceBetween(place, pointOf(series.form.place_lal)) }))
      .filter(({ distance }) => distance <= radius)
      .sort((one, other) => one.distance - other.distance || newestFirst(one.series, other.series))
    return pageOf(call, near).map(({ series, distance }) => seriesFeedRecord(server, series, distance))
  })
}

/** Newest day first, and where possible without two entries of one author in a row. */
function* mixAuthors(days: readonly string[], entriesOn: (day: string) => Entry[]) {
  let last: string | undefined
  for (const day of days) {
    const rest = entriesOn(day)
    const left = new Map<string, number>()
    for (const { author } of rest) left.set(author, (left.get(author) ?? 0) + 1)
    while (rest.length > 0) {
      // An author of more than half of the remaining entries must come next, or these would pile up at the end.
      const [crowding] = [...left].find(([author, count]) => author !== last && count * 2 > rest.length) ?? []
      const place = rest.findIndex(({ author }) => (crowding ? author === crowding : author !== last))
      for (const next of rest.splice(Math.max(0, place), 1)) {
        left.set(next.author, (left.get(next.author) ?? 0) - 1)
        last = next.author
        yield next
      }
    }
  }
}

/*
 * Answers, for guests too, with a user's profile, works, series, stories and likes. The lists of
 * published entries start from `entriesOf`, which picks the kind, drops what is gone for the
 * viewer and sorts. `pageOf` cuts each list after the filters, so hidden entries leave no gaps in
 * a page.
 */
import { Answer } from '../../src/agreed/answers.ts'
import type { Call } from '../call.ts'
import { Refusal } from '../call.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { coversOf, entryRecord } from '../records/entryRecord.ts'
import { seriesSummary } from '../records/seriesRecord.ts'
import { userRecord } from '../records/userRecord.ts'
import type { Entry } from '../tables/entries.ts'

/** Users as others see them, and what they have published. */
export function profilesArea(server: LocalServer) {
  const { store, relations } = server

  server.on('GET', '/usr/center/', 'guest', (call) => {
    // A named user goes before the caller. Banned users get the same answer as unknown ones.
    const username = call.optionalText('username') ?? call.account?.username
    const account = store.tables.accounts.get(username ?? '')
    if (!account || account.isBanned) throw new Refusal(Answer.noSuchUser, '没有此用户')
    return userRecord(server, account, call.account)
  })

  /** What the user named in a request has published, newest first. */
  function entriesOf<Kind extends Entry['kind']>(call: Call, kind: Kind) {
    const entries = relations.entriesOf(call.optionalText('username') ?? '')
    // The type guard narrows the entries to the kind asked for, so the routes can read `pictures`
    // or `isOnSale` without a cast.
    const wanted = entries.filter((entry): entry is Extract<Entry, { kind: Kind }> => entry.kind === kind)
    return wanted.filter((entry) => !relations.isGone(entry, call.account)).sort(newestFirst)
  }

  /** The user and the staff also see series off sale, and works without pictures. */
  const seesAll = (call: Call) => call.account?.isStaff || call.account?.username === call.optionalText('username')

  server.on('GET', '/usr/works_show/', 'guest', (call) => {
    const works = entriesOf(call, 'work').filter((work) => seesAll(call) || work.pictures.length > 0)
    return pageOf(call, works).map((work) => entryRecord(server, work, call.account))
  })

  server.on('GET', '/usr/series_show/', 'guest', (call) => {
    const series = entriesOf(call, 'series')
    // Newest first holds within each half only: an old series on sale still comes before a new one
    // off sale.
    const [onSale, offSale] = [series.filter((one) => one.isOnSale), series.filter((one) => !one.isOnSale)]
    return pageOf(call, seesAll(call) ? [...onSale, ...offSale] : onSale).map((one) => seriesSummary(server, one))
  })

  server.on('GET', '/usr/my_story/', 'guest', (call) =>
    pageOf(call, entriesOf(call, 'story')).map((story) => entryRecord(server, story, call.account)),
  )

  /** Latest like first. */
  server.on('GET', '/usr/my_thumb_up/', 'guest', (call) => {
    // Sorted as a copy, as the array comes from `relations`. A like whose entry is no longer in
    // the table yields an empty list and so drops out, as do entries without a cover.
    const liked = relations
      .likesBy(call.optionalText('username') ?? '')
      .toSorted((one, other) => other.at - one.at)
      .flatMap(({ target }) => store.tables.entries.get(target) ?? [])
      .filter((entry) => !relations.isGone(entry) && coversOf(server, entry).length > 0)
    return pageOf(call, liked).map((entry) => entryRecord(server, entry, call.account))
  })
}

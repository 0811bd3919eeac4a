import { Answer } from '../../src/agreed/answers.ts'
import { Envelope, Refusal } from '../call.ts'
import { day, dayText, midnightBefore } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { picturesOf } from '../records/entryRecord.ts'
import { imageRecord } from '../records/imageRecord.ts'
import { isFollowing, photographerScore, userRecord } from '../records/userRecord.ts'
import { flag } from '../records/values.ts'
import type { Account } from '../tables/people.ts'
import type { Picture } from '../tables/pictures.ts'

interface Ranked {
  account: Account
  figure: number
}

/** Rankings of photographers by recent sales or heat, and the photographer of the day. */
export function rankingsArea(server: LocalServer) {
  const { store, relations, clock } = server

  /** Likes count 1, comments 3, new followers 5. */
  function heatSince(time: number, username: string): number {
    const isRecent = ({ at }: { at: number }) => at >= time
    const entries = relations.entriesOf(username).filter((entry) => !entry.isDeleted)
    const likes = entries.flatMap(({ id }) => relations.likesOf(id)).filter(isRecent)
    const comments = entries.flatMap(({ id }) => relations.commentsOf(id)).filter(isRecent)
    return likes.length + 3 * comments.length + 5 * relations.followersOf(username).filter(isRecent).length
  }

  function yuanSince(time: number, username: string): number {
    const sales = relations.entriesOf(username).flatMap(({ id }) => relations.salesOf(id))
    const fen = sales.reduce((sum, { paidAt = 0, total }) => sum + (paidAt >= time ? total : 0), 0)
    return Math.round(fen / 100)
  }

  /** The newest pictures of a photographer's works. */
  function picturesBy(username: string): Picture[] {
    const works = relations.entriesOf(username).filter((entry) => entry.kind === 'work' && !relations.isGone(entry))
    return works
      .sort((one, other) => other.publishedAt - one.publishedAt)
      .flatMap(picturesOf)
      .slice(0, 9)
  }

  /** Photographers with pictures, best first. With equal figures, the number of fans decides. */
  function rank(isWanted: (account: Account) => boolean, figureOf: (username: string) => number): Ranked[] {
    const isRanked = (account: Account) =>
      account.isPhotographer && !account.isBanned && isWanted(account) && picturesBy(account.username).length > 0
    return store.tables.accounts
      .all()
      .filter(isRanked)
      .map((account) => ({ account, figure: figureOf(account.username) }))
      .sort((one, other) => other.figure - one.figure || fansOf(other) - fansOf(one))
  }
  const fansOf = ({ account }: Ranked) => relations.followersOf.count(account.username)

  function rankingOf(kind: string, isWanted: (account: Account) => boolean): Ranked[] {
    const ago = (days: number) => clock.now() - days * day
    if (kind === '1') return rank(isWanted, (username) => yuanSince(ago(7), username))
    if (kind === '2') return rank(isWanted, (username) => heatSince(ago(1), username))
    if (kind !== '3') throw new Refusal(Answer.unfit, 'rank_type 无效')
    const isNew = ({ certifiedAt = 0 }: Account) => certifiedAt >= ago(30)
    return rank(
      (account) => isNew(account) && isWanted(account),
      (username) => heatSince(ago(7), username),
    )
  }

  const offers = (username: string, category: string) =>
    relations
      .entriesOf(username)
      .some(
        (entry) => entry.kind === 'series' && !entry.isDeleted && entry.isOnSale && entry.form.category === category,
      )

  const rankRecord = (viewer: Account | undefined, { account, figure }: Ranked, place: number) => ({
    username: account.username,
    nickname: account.nickname,
    photo: account.photo,
    address: account.location,
    score: String(photographerScore(server, account.username) ?? ''),
    fans_cnt: String(relations.followersOf.count(account.username)),
    do_focus: flag(isFollowing(server, viewer, account.username)),
    rank_num: place + 1,
    hot_cnt: String(figure),
    imgs: picturesBy(account.username).map(imageRecord),
  })

  server.on('GET', '/main/camerist_rank/', 'guest', (call) => {
    const category = call.optionalText('category')
    const ranking = rankingOf(call.text('rank_type'), ({ username }) => !category || offers(username, category))
    const records = ranking.map((ranked, place) => rankRecord(call.account, ranked, place))
    const own = records.find(({ username }) => username === call.account?.username)
    const others = records.filter((record) => record !== own)
    return new Envelope({ data: pageOf(call, others), ...(own && { my_rank: own }) })
  })

  /** The photographer of the day: chosen once a day, and none twice in a week. */
  server.on('GET', '/main/best_today/', 'guest', (call) => {
    const { bestOfDays, accounts } = store.tables
    const today = dayText(clock.now())
    const known = accounts.get(bestOfDays.get(today)?.username ?? '')
    if (known && !known.isBanned) return [userRecord(server, known, call.account)]
    const lately = Array.from({ length: 6 }, (_, index) => dayText(clock.now() - (index + 1) * day))
    const bestOfLastDays = new Set(lately.map((date) => bestOfDays.get(date)?.username))
    const yesterday = midnightBefore(clock.now() - day)
    const [best] = rank(
      ({ username }) => !bestOfLastDays.has(username),
      (username) => heatSince(yesterday, username),
    )
    if (!best) return []
    store.byTheWay(() => void bestOfDays.put({ day: today, username: best.account.username }))
    return [userRecord(server, best.account, call.account)]
  })
}

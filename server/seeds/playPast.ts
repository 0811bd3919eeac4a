/*
 * Gathers the moments of friendships, orders, withdrawals, talks and notices, sorts them by time
 * and runs each with the clock set to its own time. All lists are built before the first moment
 * runs, so what is read while building shows the tables before that past, and what depends on it
 * is read inside the closures. Once everything has happened, messages older than a day are marked
 * as read.
 */
import { officialNotices } from '../../src/agreed/officialNotices.ts'
import { day, timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import type { Entry } from '../tables/entries.ts'
import type { Account, Application } from '../tables/people.ts'
import type { Series } from '../tables/series.ts'
import { rewardWithdrawals, withdrawals } from './playMoney.ts'
import { type Moment, type OrderPlan, playOrder } from './playOrders.ts'
import { playTalks } from './playTalks.ts'
import { remarks } from './talks.ts'

const fish = '100000301'
const deer = '100000201'

/**
 * Lets the past of the demo accounts happen: talks, orders, friendships and notices. No phone has received any of it, so the
 * first login fills the phone.
 */
export function playPast(server: LocalServer, orders: readonly OrderPlan[]) {
  const { clock } = server
  // Read once, so that all moments and the filter below measure from the same point.
  const now = clock.now()
  const moments = [
    ...friendships(server, now),
    ...orders.flatMap((plan) => playOrder(server, plan)),
    ...withdrawals(server, now),
    ...rewardWithdrawals(server, now),
    ...playTalks(server, orders, now),
    ...notices(server, now),
    { at: now - day / 24, happen: () => raisePrices(server, 's1036') },
  ].filter(({ at }) => at < now)
  // The sort is stable: moments with equal times keep the order of the list above.
  moments.sort((one, other) => one.at - other.at)
  for (const { at, happen } of moments) clock.runAt(at, happen)
  // Has to come after the loop, which creates the messages to be marked.
  readOld(server, now - day)
}

/** Marks old messages as read, so that a new phone does not begin with all of them unread. */
function readOld({ store }: LocalServer, time: number) {
  const { messages } = store.tables
  for (const message of messages.all()) {
    // Ids are compared as numbers on a scale a thousand times finer than the clock's. A time of
    // 1700000000000 becomes 1700000000000000, still below 2^53 and therefore exact.
    if (Number(message.id) < time * 1000) messages.put({ ...message, frame: { ...message.frame, isRead: 1 } })
  }
}

/** Raises the prices of a series. Earlier orders keep theirs. */
function raisePrices({ store }: LocalServer, id: string) {
  const { entries } = store.tables
  const series = entries.get(id) as Series
  // Builds new package objects and leaves the old ones alone, as orders may still refer to them.
  // Prices are text: without Number, '299' + 100 would give '299100'.
  const packages = series.form.packages.map((item) => ({
    ...item,
    basic_price: String(Number(item.basic_price) + 100),
  }))
  entries.put({ ...series, form: { ...series.form, packages } })
}

const account = ({ store }: LocalServer, username: string) => store.tables.accounts.get(username) as Account

function friendships(server: LocalServer, now: number): Moment[] {
  const ask = (from: string, to: string, data: string, daysAgo: number): Moment => ({
    at: now - daysAgo * day,
    happen: () => server.chat.act(account(server, from), { cmd: 'askf', to, data }),
  })
  // The index moves each pair a day closer to now: the first asks 28 days ago and is answered at
  // 27.9, or 2.4 hours later, the fifth at 24 and 23.9.
  const pairs = [
    [fish, '100000302'],
    [fish, '100000303'],
    [deer, '100000203'],
    [deer, '100000209'],
    [deer, '100000210'],
  ] as const
  return [
    // Two users who send each other a request are friends.
    ...pairs.flatMap(([one, other], index) => [ask(one, other, '', 28 - index), ask(other, one, '', 27.9 - index)]),
    ask('100000304', fish, '我是唐果，想问问你上次拍照的事', 0.3),
  ]
}

/** Notices for the two main accounts, about real likes, mentions and comments. */
function notices(server: LocalServer, now: number): Moment[] {
  // The name notices means the server's notices from here on and hides this function.
  const { store, relations, ids, notices } = server
  const { comments, entries } = store.tables

  // Sorts a copy, newest first. A list shorter than count is returned whole.
  const latest = <T extends { at: number }>(list: readonly T[], count: number) =>
    list.toSorted((one, other) => other.at - one.at).slice(0, count)

  /** Customers name the photographer in their stories. */
  for (const entry of relations.entriesOf(fish)) {
    // Written at once and not as a moment, because about reads the mentions while it builds its
    // list. This loop therefore has to stay before the calls of about.
    if (entry.kind === 'story') entries.put({ ...entry, mentions: [deer] })
  }

  const about = (username: string): Moment[] => {
    const own = relations.entriesOf(username).toSorted((one, other) => other.publishedAt - one.publishedAt)
    const likes = latest(
      own.flatMap(({ id }) => relations.likesOf(id)),
      5,
    )
    const mentions = entries
      .all()
      .filter((entry) => 'mentions' in entry && entry.mentions.includes(username))
      .map((entry) => ({ at: entry.publishedAt, entry }))
    const said = remarks.filter(([author]) => author === username)
    // The remarks hang under the newest entry, so an account with remarks needs at least one
    // entry.
    const newest = own[0] as Entry
    return [
      ...likes.map(({ at, username: by, target }) => ({
        at,
        happen: () => notices.liked(entries.get(target) as Entry, account(server, by)),
      })),
      ...latest(relations.followersOf(username), 3).map(({ at, follower }) => ({
        at,
        happen: () => notices.followed(account(server, username), account(server, follower)),
      })),
      ...latest(mentions, 2).map(({ at, entry }) => ({ at, happen: () => notices.mentioned(username, entry) })),
      ...said.map(([, from, text], index) => {
        // Spaces the remarks evenly between publication and now. Three of them fall at 1/4, 2/4
        // and 3/4 of that time; the + 1 keeps the last one before now, where the filter in
        // playPast would drop it.
        const at = newest.publishedAt + ((now - newest.publishedAt) * (index + 1)) / (said.length + 1)
        const comment = { entryId: newest.id, from, to: username, text, at }
        // The comment gets its number and its row when the moment runs, so numbers are drawn in
        // order of time across both accounts.
        const happen = () => notices.commented(comments.put({ id: ids.nextNumber('comment'), ...comment }))
        return { at, happen }
      }),
    ]
  }

  const told = (to: string, ctrl: string, daysAgo: number, content: string): Moment => {
    // The same time serves for the moment and for the text shown in the notice.
    const at = now - daysAgo * day
    return { at, happen: () => notices.tell(to, ctrl, { type: officialNotices.written, content, tm: timeText(at) }) }
  }

  const refused = store.tables.applications.get('100000307') as Application
  const refusedAt = now - 2 * day
  return [
    ...about(fish),
    ...about(deer),
    told(fish, 'system', 0.6, '您反馈的“选片时图片加载慢”已经处理，感谢您的建议。'),
    ...[fish, deer].map((to) => told(to, 'activity', 30, '新人礼券已放入您的卡券包，首次预约时可以使用。')),
    {
      at: refusedAt,
      happen: () =>
        notices.tell('100000307', 'system', {
          type: officialNotices.notCertified,
          content: refused.failText,
          tm: timeText(refusedAt),
        }),
    },
  ]
}

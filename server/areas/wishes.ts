/*
 * Keeps one wish per user and series: a package and a time for a shoot that the user may book
 * later. Adding checks the series, the package and the time before it writes, and a wish with
 * another package or time replaces the earlier one. Listing works the price out anew from the
 * series as it is now, so a wish holds no price of its own.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { Refusal } from '../call.ts'
import { timeOf, timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { priceText } from '../money/moneyTexts.ts'
import { findSeriesOnSale } from '../orders/bookShoot.ts'
import { shootOf } from '../orders/freeTimes.ts'
import { offerFor } from '../orders/offerFor.ts'
import { pageOf } from '../paging.ts'
import { seriesSummary } from '../records/seriesRecord.ts'
import { flag } from '../records/values.ts'
import type { Wish } from '../tables/orders.ts'
import type { Series } from '../tables/series.ts'

/** Series that people would like to book some day, with package and time. */
export function wishesArea(server: LocalServer) {
  const { store, relations, clock } = server
  const { wishes, entries, accounts } = store.tables

  server.on('POST', '/usr/my_wish/', 'user', (call) => {
    const { username } = call.me
    const series = findSeriesOnSale(server, call.text('spu_id'))
    if (series.author === username) throw new Refusal(Answer.notAllowed, '不能收藏自己的摄影服务')
    const packageNum = call.number('sku_id')
    const item = series.form.packages.find(({ num }) => num === packageNum)
    if (!item) throw new Refusal(Answer.unfit, '该套餐已不存在')
    const wanted = timeOf(call.text('begin_datetime'))
    if (wanted === undefined) throw new Refusal(Answer.unfit, '拍摄时间有误')
    // Gives the wish its `beginsAt` and `endsAt`, so the comparison below must use this beginning
    // and not the time as it was sent.
    const shoot = shootOf(series.form, item, wanted)
    server.lateRequests.refuse(call, `wish ${series.id}`)
    const before = wishes.get(`${username} ${series.id}`)
    // Without an earlier wish the first comparison fails, and `before.beginsAt` is not reached.
    // With one for package 2, asking for package 2 at the same time is refused, while package 3 or
    // another time goes through.
    if (before?.packageNum === packageNum && before.beginsAt === shoot.beginsAt)
      throw new Refusal(Answer.notAllowed, '您已添加过该心愿单')
    // Replaces an earlier wish for this series.
    wishes.put({ username, seriesId: series.id, packageNum, ...shoot, at: clock.now() })
  })

  server.on('DELETE', '/usr/my_wish/', 'user', (call) => {
    // The same text as when adding, so that adding and removing a wish for one series are weighed
    // against each other.
    server.lateRequests.refuse(call, `wish ${call.text('spu_id')}`)
    wishes.remove(`${call.me.username} ${call.text('spu_id')}`)
  })

  /** Also lists wishes for series that are off sale by now, or deleted. */
  server.on('GET', '/usr/my_wish/', 'guest', (call) => {
    const owner = call.optionalText('username') ?? call.account?.username ?? ''
    // Newest first. `toSorted` makes a copy, so the list that `relations` returned keeps its
    // order.
    const sorted = relations.wishesOf(owner).toSorted((one, other) => other.at - one.at)
    // Pages are cut before the records are built, which spares pricing the rest. The cast holds
    // because wishes are stored with the id of a series that was found on sale, and a deleted
    // series stays in the table with a mark.
    return pageOf(call, sorted).map((wish) => wishRecord(wish, entries.get(wish.seriesId) as Series))
  })

  function wishRecord(wish: Wish, series: Series) {
    // The wish's owner, who may be someone other than the caller: the price and `consumer_id` are
    // the owner's.
    const { username, packageNum, beginsAt, endsAt } = wish
    const { spu_id, title, monthly, rate, grade, min_price, is_online, imgs } = seriesSummary(server, series)
    const of = { spu_id, camerist_id: series.author }
    // The package may have left the series since. There is no offer then, and `min_price` falls
    // back to that of the series' summary.
    const item = series.form.packages.find(({ num }) => num === packageNum)
    // As on the series' page, the discount on a first order is taken off.
    const offer = item && offerFor(server, username, series, item, wish, { activity: BookingSource.firstOrder })
    return {
      ...of,
      camerist_photo: accounts.get(series.author)?.photo ?? '',
      ...{ title, monthly, rate, grade, is_online },
      min_price: offer ? priceText(offer.total) : min_price,
      is_deleted: flag(relations.isGone(series)),
      imgs: relations.isGone(series) ? [] : imgs,
      /** Phones send it back unchanged to book the shoot. */
      my_wish_message: {
        ...of,
        sku_id: String(packageNum),
        consumer_id: username,
        begin_datetime: timeText(beginsAt),
        end_datetime: timeText(endsAt),
        status: '0',
      },
    }
  }
}

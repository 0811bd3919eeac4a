import { Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import { seriesFigures } from '../records/seriesFigures.ts'
import { type Order, OrderStatus } from '../tables/orders.ts'
import type { Account } from '../tables/people.ts'
import type { Series } from '../tables/series.ts'
import { isFirstOrder, unpaidShoots } from './firstOrder.ts'
import { checkShoot, overlaps, shootOf } from './freeTimes.ts'
import { newOrder } from './newOrder.ts'
import { sendOrderCard } from './orderCards.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { basicPrice, priceUnder } from './orderPrice.ts'

export interface BookingWish {
  seriesId: string
  packageNum: number
  beginsAt: number
  /** The activity under which the series was opened, and whose link it was: claims, both. */
  activity: string
  sharer?: string
}

export function findSeriesOnSale({ store }: Ground, id: string): Series {
  const series = store.tables.entries.get(id)
  if (series?.kind !== 'series') throw new Refusal('5003', '摄影服务不存在')
  if (series.isDeleted || store.tables.accounts.get(series.author)?.isBanned)
    throw new Refusal('3001', '摄影服务已删除')
  if (!series.isOnSale) throw new Refusal('4015', '摄影服务已下架')
  return series
}

/** Looks whether the photographer has time and takes it, in one step: so two customers never get the same hour. */
export function bookShoot(server: OrderParts, me: Account, wish: BookingWish): Order {
  const { store, relations, clock, ids } = server
  return store.inOneGo(() => {
    const series = findSeriesOnSale(server, wish.seriesId)
    const item = series.form.packages.find(({ num }) => num === wish.packageNum)
    if (!item) throw new Refusal('4004', '该套餐已不存在')
    if (series.author === me.username) throw new Refusal('4001', '不能预订自己的摄影服务')
    const shoot = shootOf(series.form, item, wish.beginsAt)
    const unpaid = unpaidShoots(server, me.username, series.author)
    const taken = relations.shootsOf(series.author).filter((order) => !unpaid.includes(order))
    const now = clock.now()
    checkShoot(series, item, shoot, taken, now)
    const replaced = unpaid.filter((order) => overlaps(order, shoot))
    const granted = grantedActivity(server, me, series, wish, replaced)
    const basic = basicPrice(series.form, item, shoot.beginsAt)
    const same = replaced.find((order) => {
      const before = store.tables.bookings.get(order.id)
      const isSame = order.seriesId === series.id && order.beginsAt === shoot.beginsAt && order.payUntil > now
      // Whoever has seen another price meanwhile books anew.
      const costsTheSame = before?.basic === basic && order.total === priceUnder(granted.activity, basic)
      return isSame && before?.item.num === item.num && costsTheSame
    })
    if (same) return same
    for (const order of replaced) moveOrder(server, order.id, OrderStatus.calledOff, 'customer')
    const figures = seriesFigures(server, series)
    const made = newOrder(
      { customer: me.username, series, item, ...shoot, ...granted, figures },
      ids.nextNumber('order'),
      now,
    )
    store.tables.bookings.put(made.booking)
    const order = store.tables.orders.put(made.order)
    sendOrderCard(server, order, ['customer'])
    return order
  })
}

/** What a request claims may not hold: then it is a booking like any other. */
function grantedActivity(
  server: OrderParts,
  me: Account,
  series: Series,
  { activity, sharer }: BookingWish,
  replaced: readonly Order[],
) {
  const hasFriend =
    sharer !== undefined &&
    sharer !== me.username &&
    sharer !== series.author &&
    server.store.tables.accounts.get(sharer)?.isBanned === false
  if (activity === '3' && hasFriend) return { activity, sharer }
  const holds =
    activity === '0' || activity === '2' || (activity === '4' && isFirstOrder(server, me.username, replaced))
  return { activity: holds ? activity : '1' }
}

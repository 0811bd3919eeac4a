import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { fenOf } from '../../src/agreed/prices.ts'
import { Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import { seriesFigures } from '../records/seriesFigures.ts'
import type { Order } from '../tables/orders.ts'
import type { Account } from '../tables/people.ts'
import type { Series } from '../tables/series.ts'
import { hasLink } from './firstOrder.ts'
import { checkShoot, overlaps, shootOf } from './freeTimes.ts'
import { newOrder } from './newOrder.ts'
import { type Claim, offerFor } from './offerFor.ts'
import { sendOrderCard } from './orderCards.ts'
import { moveOrder, type OrderParts } from './orderMoves.ts'
import { checkUnpaid, unpaidShoots } from './unpaidShoots.ts'

interface BookingWish extends Claim {
  seriesId: string
  packageNum: number
  beginsAt: number
  /** The price in yuan that the customer has read. Older apps do not send it. */
  shownPrice?: string
}

export function findSeriesOnSale({ store }: Ground, id: string): Series {
  const series = store.tables.entries.get(id)
  if (series?.kind !== 'series') throw new Refusal(Answer.gone, '摄影服务不存在')
  if (series.isDeleted || store.tables.accounts.get(series.author)?.isBanned)
    throw new Refusal(Answer.seriesDeleted, '摄影服务已删除')
  if (!series.isOnSale) throw new Refusal(Answer.seriesOffSale, '摄影服务已下架')
  return series
}

/**
 * Checks that the time is free and takes it in one transaction, so that two customers never get the same hour. `outdated`: the time,
 * package or price that the customer chose no longer holds. `inPayment`: orders whose payment may be on its way; none replaces them.
 */
export function bookShoot(
  server: OrderParts,
  me: Account,
  wish: BookingWish,
  inPayment: readonly string[] = [],
): Order {
  const { store, relations, clock, ids } = server
  return store.inOneGo(() => {
    const series = findSeriesOnSale(server, wish.seriesId)
    const item = series.form.packages.find(({ num }) => num === wish.packageNum)
    if (!item) throw new Refusal(Answer.outdated, '该套餐已不存在')
    if (series.author === me.username) throw new Refusal(Answer.notAllowed, '不能预订自己的摄影服务')
    const shoot = shootOf(series.form, item, wish.beginsAt)
    const unpaid = unpaidShoots(server, me.username, series.author)
    const taken = relations.shootsOf(series.author).filter((order) => !unpaid.includes(order))
    const now = clock.now()
    checkShoot({ form: series.form, taken, now }, item, shoot)
    const { replaced, granted, basic, total } = offerFor(server, me.username, series, item, shoot, wish)
    if (wish.shownPrice !== undefined && fenOf(wish.shownPrice) !== total)
      throw new Refusal(Answer.outdated, '价格已变更，请重新确认')
    const same = replaced.find((order) => {
      const before = store.tables.bookings.get(order.id)
      const isSame = order.seriesId === series.id && order.beginsAt === shoot.beginsAt && order.payUntil > now
      // At another price, it is a new order.
      return isSame && before?.item.num === item.num && before.basic === basic && order.total === total
    })
    // The customer may have come back by a link: then the order counts for that link.
    if (same) return hasLink(granted) ? store.tables.orders.put({ ...same, sharer: undefined, ...granted }) : same
    if (replaced.some(({ id }) => inPayment.includes(id)))
      throw new Refusal(Answer.notAllowed, '正在确认您上一订单的支付结果，请稍后再试')
    checkUnpaid(server, me.username, series.author, unpaid.length - replaced.length)
    for (const order of replaced) {
      const gone = moveOrder(server, order.id, OrderStatus.calledOff, 'customer')
      // At another time, it was replaced only because it held the discount: tell the customer.
      if (!overlaps(order, shoot)) sendOrderCard(server, gone, ['customer'])
    }
    const figures = seriesFigures(server, series)
    const made = newOrder(
      { customer: me.username, series, item, ...shoot, ...granted, figures },
      ids.nextNumber('order'),
      now,
    )
    store.tables.bookings.put(made.booking)
    const order = store.tables.orders.put(made.order)
    sendOrderCard(server, order, ['customer'], 'customer')
    return order
  })
}

import type { BookingSource } from '../../src/agreed/BookingSource.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { day, timeText } from '../clock.ts'
import { picturesOf } from '../records/entryRecord.ts'
import type { Booking, Order } from '../tables/orders.ts'
import type { Package, Series } from '../tables/series.ts'
import type { Shoot } from './freeTimes.ts'
import { basicPrice, priceUnder } from './orderPrice.ts'

interface Wish extends Shoot {
  customer: string
  series: Series
  item: Package
  activity: BookingSource
  sharer?: string
  figures: Booking['figures']
}

/** 18 digits: the time, and a running number. */
export const orderId = (number: number, at: number) =>
  timeText(at).replace(/\D/g, '') + String(number % 10_000).padStart(4, '0')

/** A new order, with a copy of the series as it was booked. */
export function newOrder(wish: Wish, number: number, now: number): { order: Order; booking: Booking } {
  const { customer, series, item, activity, sharer, figures, beginsAt, endsAt } = wish
  const id = orderId(number, now)
  const basic = basicPrice(series.form, item, beginsAt)
  return {
    order: {
      id,
      customer,
      photographer: series.author,
      seriesId: series.id,
      status: OrderStatus.toPay,
      changedAt: now,
      lastSteps: {},
      createdAt: now,
      payUntil: Math.min(now + day, beginsAt),
      beginsAt,
      endsAt,
      total: priceUnder(activity, basic),
      activity,
      ...(sharer && { sharer }),
    },
    booking: {
      orderId: id,
      form: series.form,
      item,
      cover: picturesOf(series),
      publishedAt: series.publishedAt,
      figures,
      basic,
    },
  }
}

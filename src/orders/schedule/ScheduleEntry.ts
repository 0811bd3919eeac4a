import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { serverTime } from '@/core/serverTime'
import type { OrderDetail } from '@/models/OrderDetail'

/** "2026-07-04" */
export const daysAgo = (days: number) =>
  formatChineseDate(new Date(serverTime() - days * 86_400_000), DateFormat.YEAR_MONTH_DAY)

/** An order, as the schedule and the list of deliveries show it. */
export class ScheduleEntry {
  constructor(readonly order: OrderDetail) {}

  /** "今日09:30". A shoot of several days shows the date of its first day, even if that is today. */
  get timeText(): string {
    const { begin_datetime, end_datetime } = this.order
    const day = formatChineseDate(begin_datetime, DateFormat.YEAR_MONTH_DAY)
    const time = formatChineseDate(begin_datetime, DateFormat.HOUR_MINUTE)
    const isOneDay = DateUtil.isSameDay(begin_datetime, end_datetime)
    if (isOneDay && day === daysAgo(0)) return `今日${time}`
    if (isOneDay && day === daysAgo(1)) return `昨日${time}`
    return formatChineseDate(begin_datetime, DateFormat.MONTH_DAY_HOUR_MINUTE) ?? ''
  }
}

/** A day with the orders that begin on it. */
export class ScheduleDay {
  readonly entries: ScheduleEntry[] = []

  /** "2026-07-04" */
  constructor(readonly date: string) {}

  /** The total price of its orders. NaN if a price cannot be read. */
  get amount(): number {
    return this.entries.reduce((sum, { order }) => sum + Number(order.basic_price || Number.NaN), 0)
  }

  /** Groups orders by day. They have to be sorted by time, as the server sends them. */
  static buildDays(orders: readonly OrderDetail[]): ScheduleDay[] {
    const days: ScheduleDay[] = []
    for (const order of orders) {
      const date = formatChineseDate(order.begin_datetime, DateFormat.YEAR_MONTH_DAY)
      if (!date) continue
      if (days.at(-1)?.date !== date) days.push(new ScheduleDay(date))
      days.at(-1)?.entries.push(new ScheduleEntry(order))
    }
    return days
  }
}

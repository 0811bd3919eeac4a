import { noticeDays, shootDays } from '../../src/agreed/bookingDays.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { day, dayText, midnightBefore, timeOf } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import type { Series } from '../tables/series.ts'
import { findStart, isOpen } from './freeTimes.ts'

/** Some package finds room on that day. */
const hasRoom = ({ form }: Series, midnight: number, taken: readonly Order[], now: number) =>
  form.packages.some((item) => findStart(form, item, midnight, taken, now) !== undefined)

/** Whether somebody could book a series for a day, `2026-05-02`. */
export function isBookableOn({ clock, relations }: Ground, series: Series, text: string): boolean {
  const time = timeOf(text)
  if (time === undefined) return false
  const now = clock.now()
  return isOpen(series.form, time, now) && hasRoom(series, time, relations.shootsOf(series.author), now)
}

/** Empty when the schedule has run out, or has no free day within a year. */
export function firstBookableDay({ clock, relations }: Ground, series: Series): string {
  const now = clock.now()
  const taken = relations.shootsOf(series.author)
  const lastDay = series.form.schedule_range.split(',')[1]
  for (let days = noticeDays(series.form); days <= 365; days++) {
    const time = midnightBefore(now) + days * day
    if (lastDay && dayText(time) > lastDay) break
    if (isOpen(series.form, time, now) && hasRoom(series, time, taken, now)) return dayText(time)
  }
  return ''
}

/** A longer package needs each of its days, and phones see to that: here every day stands for itself. */
const dayByDay = ({ form, ...series }: Series): Series => ({
  ...series,
  form: { ...form, packages: form.packages.map((item) => (item.shoot_day ? { ...item, shoot_day: '1' } : item)) },
})

/**
 * Days that the photographer works, but on which time and other customers have left no room. The viewer's own unpaid orders
 * give way to what he books.
 */
export function fullDays({ clock, relations }: Ground, whole: Series, viewer?: string): string[] {
  const series = dayByDay(whole)
  const now = clock.now()
  const taken = relations
    .shootsOf(series.author)
    .filter((order) => order.status !== OrderStatus.toPay || order.customer !== viewer)
  const longest = Math.ceil(Math.max(0, ...series.form.packages.map(shootDays)))
  const touched = new Set([dayText(now)])
  for (const { beginsAt, endsAt } of taken) {
    // A package that begins the day before runs into it.
    for (let time = midnightBefore(beginsAt) - longest * day; time < endsAt; time += day) touched.add(dayText(time))
  }
  return [...touched].sort().filter((text) => {
    const time = timeOf(text) ?? 0
    return isOpen(series.form, time, now) && !hasRoom(series, time, taken, now)
  })
}

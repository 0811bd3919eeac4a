import { noticeDays, shootDays } from '../../src/agreed/bookingDays.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { day, dayText, midnightBefore, timeOf } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Package, Series } from '../tables/series.ts'
import { type Calendar, findDay, hasRoom, isOpen } from './freeTimes.ts'

const calendarOf = ({ clock, relations }: Ground, { form, author }: Series): Calendar => ({
  form,
  taken: relations.shootsOf(author),
  now: clock.now(),
})

/** Whether any package of a series can be booked for a day, `2026-05-02`. */
export function isBookableOn(server: Ground, series: Series, text: string): boolean {
  const time = timeOf(text)
  return time !== undefined && hasRoom(calendarOf(server, series), series.form.packages, time)
}

/** Empty when the schedule has run out, or has no free day within a year. */
export function firstBookableDay(server: Ground, series: Series): string {
  const { form } = series
  const soonest = midnightBefore(server.clock.now()) + noticeDays(form) * day
  const time = findDay(calendarOf(server, series), form.packages, soonest)
  return time === undefined ? '' : dayText(time)
}

/** Phones check that all days of a longer package are free, so here each day is checked by itself. */
const dayByDay = (item: Package): Package => (item.shoot_day ? { ...item, shoot_day: '1' } : item)

/**
 * Working days that are over or booked up: `days` for all packages, `daysFor` for one package alone. Unpaid orders of the viewer do
 * not count, because a new booking replaces them.
 */
export function fullDays(server: Ground, series: Series, viewer?: string) {
  const calendar = calendarOf(server, series)
  const { form, now } = calendar
  const taken = calendar.taken.filter((order) => order.status !== OrderStatus.toPay || order.customer !== viewer)
  const longest = Math.ceil(Math.max(0, ...form.packages.map(shootDays)))
  const touched = new Set([midnightBefore(now)])
  for (const { beginsAt, endsAt } of taken) {
    // Earlier days are affected, too: a package of several days that begins there would run into this shoot.
    for (let time = midnightBefore(beginsAt) - longest * day; time < endsAt; time += day) touched.add(time)
  }
  const open = [...touched].sort((one, other) => one - other).filter((time) => isOpen(form, time, now))
  const withoutRoom = (...packages: Package[]) =>
    open.filter((time) => !hasRoom({ form, taken, now }, packages, time)).map(dayText)
  const days = withoutRoom(...form.packages.map(dayByDay))
  return { days, daysFor: (item: Package) => withoutRoom(item).filter((text) => !days.includes(text)) }
}

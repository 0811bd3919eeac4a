import { Answer } from '../../src/agreed/answers.ts'
import { noticeDays } from '../../src/agreed/bookingDays.ts'
import { Refusal } from '../call.ts'
import { day, dayText, hour, midnightBefore, minute, timeOf, timeText, weekdayOf } from '../clock.ts'
import type { Order } from '../tables/orders.ts'
import type { Package, SeriesForm } from '../tables/series.ts'

/** Shoots begin at full and half hours. */
const step = 30 * minute

export interface Shoot {
  beginsAt: number
  endsAt: number
}

/** What decides whether a shoot finds room. */
export interface Calendar {
  form: SeriesForm
  /** The photographer's other shoots. */
  taken: readonly Order[]
  now: number
}

const hoursOf = ({ work_hours }: SeriesForm) => work_hours.split(',') as [opens: string, closes: string]

/**
 * A shoot of a few hours begins at the chosen time. One of whole days lasts from opening time on the first day to closing time on the last.
 */
export function shootOf(form: SeriesForm, item: Package, wanted: number): Shoot {
  if (!item.shoot_day) return { beginsAt: wanted, endsAt: wanted + Number(item.shoot_hour) * hour }
  const [opens, closes] = hoursOf(form)
  const lastDay = wanted + (Number(item.shoot_day) - 1) * day
  return {
    beginsAt: timeOf(`${dayText(wanted)} ${opens}`) ?? wanted,
    endsAt: timeOf(`${dayText(lastDay)} ${closes}`) ?? lastDay,
  }
}

/** Whether the photographer takes shoots on that day at all, booked up or not. */
export function isOpen(form: SeriesForm, time: number, now: number): boolean {
  const text = dayText(time)
  const [first = '', last = ''] = form.schedule_range.split(',')
  const isInRange =
    text >= dayText(now + noticeDays(form) * day) && (!first || text >= first) && (!last || text <= last)
  return isInRange && form.workdays.includes(weekdayOf(time)) && !form.can_not_reserve_days.includes(text)
}

/** Each day of a long shoot has to be open. Some hours after midnight do not count as another day. */
function isOpenThroughout(form: SeriesForm, { beginsAt, endsAt }: Shoot, now: number): boolean {
  for (let time = beginsAt; time < endsAt; time += day) if (!isOpen(form, time, now)) return false
  return true
}

export const overlaps = (one: Shoot, other: Shoot) => one.beginsAt < other.endsAt && other.beginsAt < one.endsAt

const isFree = (taken: readonly Order[], shoot: Shoot) => !taken.some((order) => overlaps(order, shoot))

/** Refuses a time that cannot be booked. The text tells the customer why, and where possible the next free time. */
export function checkShoot(calendar: Calendar, item: Package, shoot: Shoot) {
  const { form, taken, now } = calendar
  const { beginsAt } = shoot
  const [opens, closes] = hoursOf(form)
  const time = dayText(beginsAt)
  if (beginsAt < now) throw new Refusal(Answer.outdated, '该时间已过，请重新选择')
  if (time < dayText(now + noticeDays(form) * day))
    throw new Refusal(Answer.outdated, `请至少提前${noticeDays(form)}天预订`)
  if (!isOpen(form, beginsAt, now)) throw new Refusal(Answer.outdated, '摄影师当天不接受预订')
  const adviseDay = () => {
    const next = findDay(calendar, [item], midnightBefore(beginsAt) + day)
    if (next === undefined) return '请选择其他日期'
    const [, month, date] = dayText(next).split('-').map(Number)
    return `最近可订${month}月${date}日`
  }
  if (!isOpenThroughout(form, shoot, now))
    throw new Refusal(Answer.outdated, `拍摄期间有摄影师不接受预订的日期，${adviseDay()}`)
  const isWithin = beginsAt >= (timeOf(`${time} ${opens}`) ?? 0) && beginsAt <= (timeOf(`${time} ${closes}`) ?? 0)
  if (!isWithin) throw new Refusal(Answer.outdated, `请选择${opens}至${closes}之间的时间`)
  if (isFree(taken, shoot)) return
  const other = findStart(calendar, item, beginsAt) ?? findStart(calendar, item, midnightBefore(beginsAt))
  const advice = other ? `当天可改选${timeText(other).slice(11, 16)}` : adviseDay()
  throw new Refusal(Answer.outdated, `该时间段已被预订，${advice}`)
}

/**
 * The first free time for a package on that day, from `earliest` on. The closing hour is not proposed, unless the photographer opens
 * at the same hour.
 */
function findStart({ form, taken, now }: Calendar, item: Package, earliest: number): number | undefined {
  const hasRoomAt = (shoot: Shoot) => isOpenThroughout(form, shoot, now) && isFree(taken, shoot)
  if (item.shoot_day) {
    const shoot = shootOf(form, item, earliest)
    return shoot.beginsAt >= now && hasRoomAt(shoot) ? shoot.beginsAt : undefined
  }
  const [opening = 0, closing = 0] = hoursOf(form).map((text) => timeOf(`${dayText(earliest)} ${text}`))
  const first = Math.max(opening, earliest, now)
  for (let begin = Math.ceil(first / step) * step; begin === opening || begin < closing; begin += step) {
    if (hasRoomAt(shootOf(form, item, begin))) return begin
  }
  return undefined
}

/** Some package finds room on that day. */
export const hasRoom = (calendar: Calendar, packages: readonly Package[], midnight: number) =>
  isOpen(calendar.form, midnight, calendar.now) &&
  packages.some((item) => findStart(calendar, item, midnight) !== undefined)

/** The first such day from `midnight` on, within a year. */
export function findDay(calendar: Calendar, packages: readonly Package[], midnight: number): number | undefined {
  const lastDay = calendar.form.schedule_range.split(',')[1]
  for (let time = midnight; time <= midnight + 365 * day; time += day) {
    if (lastDay && dayText(time) > lastDay) return undefined
    if (hasRoom(calendar, packages, time)) return time
  }
  return undefined
}

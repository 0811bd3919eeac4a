import type { BookingSource } from '@/agreed/BookingSource'
import { noticeDays, shootDays } from '@/agreed/bookingDays'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import type { ScheduleSlot } from '@/models/series/SeriesCard'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { type BookingRules, isBlocked, isOutside } from '@/ui/visual/bookingRules'

/** What the booking page needs: the series, in the fields of its record, and how the customer came to it. */
export interface BookingRequest {
  packagesList?: readonly SeriesPackage[]
  camerist_id?: string
  spu_id?: string
  /** "2026-03-12,2027-03-11". */
  schedule_range?: string
  bookable?: string
  can_not_reserve_days?: readonly string[]
  /** Days that are full for one package only, by its `num`. */
  full_days?: Record<string, readonly string[]>
  /** Day → its price in percent of the usual one. */
  price_float_days?: Record<string, string>
  /** "08:00,18:00". */
  work_hours?: string
  /** 0 is Sunday. */
  workdays?: readonly number[]
  activity_type: BookingSource
  share_user?: string
  /** The customer's earlier choice. What is no longer offered of it is ignored. */
  wish?: Pick<ScheduleSlot, 'sku_id' | 'begin_datetime'>
}

export interface WorkHours {
  opens: string
  closes: string
}

/** What the customer can choose from. */
export interface BookingOffer {
  packages: SeriesPackage[]
  hours: WorkHours
  rules: BookingRules
}

const dayLength = 24 * 60 * 60_000
const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

export const dayAfter = (day: string, days: number) =>
  formatChineseDate(new Date((DateUtil.toEpochMillis(day) ?? 0) + days * dayLength), DateFormat.YEAR_MONTH_DAY)

/** Undefined for a series that cannot be booked now: it has no packages, no hours or no free day. */
export function readOffer(request: BookingRequest, now = DateUtil.now()): BookingOffer | undefined {
  const packages = (request.packagesList ?? []).filter(hasLength)
  const hours = readHours(request.work_hours)
  const rules = readRules(request, now)
  return hours && findFirstDay(rules) && packages.length > 0 ? { packages, hours, rules } : undefined
}

const hasLength = ({ num, shoot_day, shoot_hour }: SeriesPackage) =>
  num !== undefined && Number(shoot_day || shoot_hour) > 0

function readHours(text = ''): WorkHours | undefined {
  const [, opens = '', closes = ''] = /^([01]\d:[0-5]\d|2[0-3]:[0-5]\d),(\d\d:[0-5]\d)$/.exec(text) ?? []
  return opens && opens <= closes ? { opens, closes } : undefined
}

function readRules({ schedule_range = '', ...request }: BookingRequest, now: Date): BookingRules {
  const today = formatChineseDate(now, DateFormat.YEAR_MONTH_DAY)
  const range = schedule_range.split(',')
  const soonest = dayAfter(today, noticeDays(request))
  const startDate = [range[0] ?? '', soonest].sort().at(-1) ?? ''
  // `isBlocked` leaves today free before the period begins, so block it here.
  const early = startDate > today ? [today] : []
  return {
    today,
    startDate,
    endDate: range.at(-1) || undefined,
    blockedDates: [...(request.can_not_reserve_days ?? []), ...early],
    blockedWeekdays: weekdays.filter((_, day) => request.workdays?.includes(day) === false),
  }
}

export function findFirstDay(rules: BookingRules, start = rules.startDate ?? rules.today): string | undefined {
  const days = Array.from({ length: 366 }, (_, index) => dayAfter(start, index))
  return days.find((day) => !isOutside(day, rules) && !isBlocked(day, rules))
}

/** The rules for one package: its full days are blocked, too. One of several days can only begin where each of them is free. */
export function rulesFor(item: SeriesPackage, rules: BookingRules, full: readonly string[] = []): BookingRules {
  const length = Math.ceil(shootDays(item))
  if (length <= 1) return { ...rules, blockedDates: [...rules.blockedDates, ...full] }
  const days = Array.from({ length: 366 + length }, (_, index) => dayAfter(rules.today, index))
  const isClosed = days.map((day) => isOutside(day, rules) || isBlocked(day, rules))
  const tooSoon = days.filter((_, index) => !isClosed[index] && isClosed.slice(index, index + length).includes(true))
  return { ...rules, blockedDates: [...rules.blockedDates, ...full, ...tooSoon] }
}

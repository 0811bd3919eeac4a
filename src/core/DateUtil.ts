import dayjs, { type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { serverTime } from './serverTime'

dayjs.extend(utc)

/** How dates are printed, as patterns of dayjs. */
export const DateFormat = {
  NORMAL: 'YYYY-MM-DD HH:mm:ss',
  YEAR_MONTH_DAY_HOUR_MINUTE: 'YYYY-MM-DD HH:mm',
  YEAR_MONTH_DAY: 'YYYY-MM-DD',
  MONTH_DAY: 'MM-DD',
  MONTH_DAY_HOUR_MINUTE: 'MM-DD HH:mm',
  HOUR_MINUTE: 'HH:mm',
  ZH_YEAR_MONTH_DAY: 'YYYY年MM月DD日',
  ZH_YEAR_MONTH: 'YYYY年MM月',
  ZH_MONTH_DAY: 'MM月DD日',
  ZH_MONTH_DAY_HOUR_MINUTE: 'MM月DD日 HH时mm分',
  ZH_HOUR_MINUTE: 'HH时mm分',
} as const

export interface YearMonth {
  year: number
  /** 1 to 12. */
  month: number
}

type DateText = string | undefined

/*
 * One time zone
 *
 * Texts hold China's time (UTC+8), whatever the phone's time zone: else the time for a payment would be over at once in Tokyo.
 * Never use the getters of `Date`, which follow the phone's zone. `clockAt` gives what a clock in China shows at that moment.
 */
const zone = 8 * 60 * 60_000

const clockAt = (moment: Date): Dayjs => dayjs.utc(moment.getTime() + zone)
const momentAt = (clock: Dayjs) => new Date(clock.valueOf() - zone)

const onOneDay = (one: Date | undefined, other: Date | undefined) =>
  one !== undefined && other !== undefined && clockAt(one).isSame(clockAt(other), 'day')

/** Dates as the server writes them: "2026-05-02 10:12:33". Months count from 1. */
export const DateUtil = {
  /** A date without a time means midnight. `undefined` for a text that is no date. */
  parse(text: DateText): Date | undefined {
    if (!text || !/^\d{4}-\d{1,2}-\d{1,2}/.test(text)) return undefined
    const namesZone = /(Z|[+-]\d\d:?\d\d)$/i.test(text)
    const date = namesZone ? new Date(text) : momentAt(dayjs.utc(text))
    return Number.isNaN(date.getTime()) ? undefined : date
  },

  toEpochMillis: (text: DateText) => DateUtil.parse(text)?.getTime(),

  /** By the server's clock. */
  now: () => new Date(serverTime()),

  monthsAgo: (count: number) => momentAt(clockAt(DateUtil.now()).subtract(count, 'month')),

  makeDate: (year: number, month: number, day: number) => new Date(Date.UTC(year, month - 1, day) - zone),

  /** True for today and all days before. */
  isBeforeNow: (year: number, month: number, day: number) =>
    DateUtil.makeDate(year, month, day).getTime() < serverTime(),

  /** "2026-05-02" */
  today: (): string => clockAt(DateUtil.now()).format(DateFormat.YEAR_MONTH_DAY),

  isSameDay: (one: DateText, other: DateText) => onOneDay(DateUtil.parse(one), DateUtil.parse(other)),

  isToday: (text: DateText) => onOneDay(DateUtil.parse(text), DateUtil.now()),

  /** 1 is Monday, 7 is Sunday. */
  firstWeekdayOfMonth: (date: Date) => clockAt(date).startOf('month').day() || 7,

  /** 上午09时15分, 下午13时45分. */
  amPmText(date: Date): string {
    const clock = clockAt(date)
    return `${clock.hour() < 12 ? '上午' : '下午'}${clock.format(DateFormat.ZH_HOUR_MINUTE)}`
  },

  weekdayName(text: DateText): string | undefined {
    const date = DateUtil.parse(text)
    return date && `周${'日一二三四五六'[clockAt(date).day()]}`
  },

  /** `minutes` as in "15分钟", with or without the unit. */
  minutesBefore(text: DateText, minutes: DateText): Date | undefined {
    const date = DateUtil.parse(text)
    const count = Number.parseInt(minutes ?? '', 10) || 0
    return date && dayjs(date).subtract(count, 'minute').toDate()
  },

  nextMonth: (year: number, month: number): YearMonth =>
    month === 12 ? { year: year + 1, month: 1 } : { year, month: month + 1 },

  previousMonth: (year: number, month: number): YearMonth =>
    month === 1 ? { year: year - 1, month: 12 } : { year, month: month - 1 },

  /** The cells of a month whose weeks begin on Sunday: a blank for each day before the first, then "1", "2" … */
  monthDayLabels(year: number, month: number): string[] {
    const first = clockAt(DateUtil.makeDate(year, month, 1))
    const days = Array.from({ length: first.daysInMonth() }, (_, index) => String(index + 1))
    return [...Array<string>(first.day()).fill(''), ...days]
  },
}

const minutesSince = (date: Date) => Math.trunc((serverTime() - date.getTime()) / 60_000)

/** Calendar days, not periods of 24 hours: 23:59 yesterday is one day ago. */
const daysSince = (date: Date) => clockAt(DateUtil.now()).startOf('day').diff(clockAt(date).startOf('day'), 'day')

/** The time of a comment, as the page shows it: 刚刚, 2小时前, 昨天 11时00分. */
export function formatRelativeTime(text: DateText): string {
  const date = DateUtil.parse(text)
  if (!date) return ''
  const minutes = minutesSince(date)
  if (minutes < 10) return '刚刚'
  if (minutes > 30 && minutes < 60) return '半小时前'
  if (minutes >= 60 && minutes <= 300) return `${Math.floor(minutes / 60)}小时前`
  const days = daysSince(date)
  const time = clockAt(date)
  if (days < 2) return `${days === 0 ? '今天' : '昨天'} ${time.format(DateFormat.ZH_HOUR_MINUTE)}`
  return time.format(
    time.isSame(clockAt(DateUtil.now()), 'year') ? DateFormat.ZH_MONTH_DAY_HOUR_MINUTE : DateFormat.ZH_YEAR_MONTH_DAY,
  )
}

/** The time at which a work, a story or an article was published: 刚刚, 25分钟前, 2天前. */
export function formatTimeAgo(text: DateText): string {
  const date = DateUtil.parse(text)
  if (!date) return ''
  const minutes = minutesSince(date)
  if (minutes < 2) return '刚刚'
  if (minutes <= 30) return `${minutes}分钟前`
  if (minutes < 60) return '半小时前'
  const days = daysSince(date)
  if (minutes <= 23 * 60 || days === 0) return `${Math.floor(minutes / 60)}小时前`
  return days === 1 ? '昨天' : `${days}天前`
}

/** `undefined` for a text that is no date. */
export function formatChineseDate(date: Date, pattern?: string): string
export function formatChineseDate(date: Date | DateText, pattern?: string): string | undefined
export function formatChineseDate(date: Date | DateText, pattern: string = DateFormat.NORMAL): string | undefined {
  const time = date instanceof Date ? date : DateUtil.parse(date)
  return time && clockAt(time).format(pattern)
}

/** Seconds left of a time limit that began at `start`, as for a payment. Never below 0. */
export function remainingSeconds(start: DateText, limit: DateText): number {
  const startedAt = DateUtil.toEpochMillis(start)
  if (startedAt === undefined) return 0
  const elapsed = Math.floor((serverTime() - startedAt) / 1000)
  return Math.max(0, Number.parseInt(limit ?? '', 10) - elapsed) || 0
}

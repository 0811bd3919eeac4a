import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { dayAfter } from '@/orders/bookingRequest'

export const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** The server's codes of weekdays begin with Sunday as 0, the list above begins with Monday. */
const codeOf = (index: number) => (index + 1) % 7
const indexOfCode = (code: number) => (code + 6) % 7

/** An end before the start is replaced by the start. */
export const rangeOf = (first: string, last: string) => `${first},${last < first ? first : last}`

/** The codes of all days from the first to the last weekday. A week ends on Sunday. */
export function workdaysBetween(first: string, last: string): number[] {
  const start = weekdays.indexOf(first)
  const count = Math.max(1, weekdays.indexOf(last) - start + 1)
  return Array.from({ length: count }, (_, index) => codeOf(start + index))
}

export function workdayNames(codes: readonly number[]): [first: string, last: string] {
  const indices = codes.map(indexOfCode).sort()
  return [weekdays[indices[0] ?? 0] ?? '', weekdays[indices.at(-1) ?? 6] ?? '']
}

/** An empty list means that the photographer has not decided yet: no day is closed. */
export const closedWeekdays = (codes: readonly number[] = []) =>
  codes.length === 0 ? [] : weekdays.filter((_, index) => !codes.includes(codeOf(index)))

/** Defaults for what the photographer has not set yet: each day for ten years, from 8 to 18 o'clock. */
export function usualTimes({ schedule_range, work_hours, workdays }: SeriesPageRecord, now = DateUtil.now()) {
  const today = formatChineseDate(now, DateFormat.YEAR_MONTH_DAY)
  return {
    ...(!schedule_range && { schedule_range: `${today},${dayAfter(today, 3652)}` }),
    ...(!work_hours && { work_hours: '08:00,18:00' }),
    ...(!workdays?.length && { workdays: [0, 1, 2, 3, 4, 5, 6] }),
  }
}

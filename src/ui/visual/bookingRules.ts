import { DateUtil } from '@/core/DateUtil'

/** Which days may be booked. Days are texts like "2026-05-02", so they compare as texts. */
export interface BookingRules {
  today: string
  /** The period in which a series is shot. */
  startDate?: string
  endDate?: string
  blockedDates: string[]
  /** "周一" to "周日". */
  blockedWeekdays: string[]
}

const isAfterEnd = (day: string, { endDate }: BookingRules) => endDate !== undefined && day > endDate

/** Past, or after the end: never to be chosen. */
export const isOutside = (day: string, rules: BookingRules) => day < rules.today || isAfterEnd(day, rules)

/**
 * Struck through. Only the calendar in which photographers block days (`multiSelect`) lets it be chosen. Before the period,
 * only today is free.
 */
export function isBlocked(day: string, rules: BookingRules): boolean {
  const { today, startDate, blockedDates, blockedWeekdays } = rules
  if (blockedDates.includes(day)) return true
  if (startDate !== undefined && day < startDate) return day > today
  return !isAfterEnd(day, rules) && blockedWeekdays.includes(DateUtil.weekdayName(day) ?? '')
}

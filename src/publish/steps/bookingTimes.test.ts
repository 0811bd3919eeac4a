/*
 * Checks how weekday names become server codes and back, how a range is kept from ending before it
 * begins, and how the defaults for times work together with the booking rules that customers get.
 */
import { expect, it } from 'vitest'
import { BookingSource } from '@/agreed/BookingSource'
import { readOffer } from '@/orders/bookingRequest'
import { isBlocked, isOutside } from '@/ui/visual/bookingRules'
import { rangeOf, usualTimes, workdayNames, workdaysBetween } from './bookingTimes'

// A week ends on Sunday, so 周五 to 周二 does not wrap: the count 1 - 4 + 1 = -2 is raised to 1, and
// only code 5 is left.
it.each([
  { chosen: ['周三', '周日'], codes: [3, 4, 5, 6, 0], shown: ['周三', '周日'] },
  { chosen: ['周五', '周二'], codes: [5], shown: ['周五', '周五'] },
  { chosen: ['周一', '周日'], codes: [1, 2, 3, 4, 5, 6, 0], shown: ['周一', '周日'] },
  { chosen: ['周日', '周日'], codes: [0], shown: ['周日', '周日'] },
] as const)('works from $chosen.0 to $chosen.1', ({ chosen: [first, last], codes, shown }) => {
  expect(workdaysBetween(first, last)).toEqual(codes)
  expect(workdayNames(codes)).toEqual(shown)
})

it.each([
  ['10:30', '10:00', '10:30,10:30'],
  ['09:00', '09:00', '09:00,09:00'],
  ['09:30', '11:00', '09:30,11:00'],
  ['2026-06-01', '2026-05-01', '2026-06-01,2026-06-01'],
])('ends no range before it begins: %s to %s', (first, last, range) => {
  expect(rangeOf(first, last)).toBe(range)
})

// Ten years from 2026-05-04 hold three leap days, 3653 days in all, so adding 3652 ends the range
// on 2036-05-03, the day before the anniversary.
it('offers customers the days that are left', () => {
  const now = new Date('2026-05-04T10:00:00+08:00')
  const series = { workdays: workdaysBetween('周一', '周五'), can_not_reserve_days: ['2026-05-06'], bookable: '9001' }
  const request = { ...usualTimes(series, now), ...series, activity_type: BookingSource.usual }
  expect(request.schedule_range).toBe('2026-05-04,2036-05-03')
  const offer = readOffer({ ...request, packagesList: [{ num: 1, shoot_hour: '2' }] }, now)
  const rules = offer?.rules ?? { today: '', blockedDates: [], blockedWeekdays: [] }
  const days = Array.from({ length: 8 }, (_, index) => `2026-05-${String(4 + index).padStart(2, '0')}`)
  // The 4th is too soon, the 6th is blocked, the 9th and 10th are a weekend.
  expect(days.filter((day) => !isOutside(day, rules) && !isBlocked(day, rules)).map((day) => day.slice(-2))).toEqual([
    '05',
    '07',
    '08',
    '11',
  ])
})

import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { isBlocked, isOutside } from './bookingRules'

const rules = { today: '2026-09-03', blockedDates: [], blockedWeekdays: [] }
const period = { ...rules, startDate: '2026-09-06', endDate: '2026-09-20' }

// Clocks go forward at midnight of Sunday, 6 September 2026: that day has no 0:00.
beforeAll(() => vi.stubEnv('TZ', 'America/Santiago'))
afterAll(() => vi.unstubAllEnvs())

it.each([
  { day: '2026-09-02', when: 'yesterday', rules, is: 'outside' },
  { day: '2026-09-03', when: 'today', rules, is: 'free' },
  { day: '2026-09-03', when: 'today, before the period', rules: period, is: 'free' },
  { day: '2026-09-05', when: 'before the period', rules: period, is: 'blocked' },
  { day: '2026-09-06', when: 'the first day', rules: period, is: 'free' },
  { day: '2026-09-20', when: 'the last day', rules: period, is: 'free' },
  { day: '2026-09-21', when: 'after the period', rules: period, is: 'outside' },
  { day: '2026-09-06', when: 'a Sunday', rules: { ...rules, blockedWeekdays: ['周日'] }, is: 'blocked' },
  { day: '2026-09-05', when: 'a Saturday', rules: { ...rules, blockedWeekdays: ['周日'] }, is: 'free' },
  { day: '2026-09-09', when: 'a day taken', rules: { ...period, blockedDates: ['2026-09-09'] }, is: 'blocked' },
])('knows which days may be booked: $when is $is', ({ day, rules, is }) => {
  expect({ outside: isOutside(day, rules), blocked: isBlocked(day, rules) }).toEqual({
    outside: is === 'outside',
    blocked: is === 'blocked',
  })
})

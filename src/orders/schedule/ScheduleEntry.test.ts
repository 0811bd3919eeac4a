/*
 * Checks how a shoot's time is worded relative to the current day, and how orders are grouped into
 * days with a total. The clock is faked for the wording, since that depends on today.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { OrderDetail } from '@/models/OrderDetail'
import { ScheduleDay, ScheduleEntry } from './ScheduleEntry'

const order = (begin_datetime: string, end_datetime = begin_datetime, basic_price = '100') =>
  OrderDetail.of({ order_id: begin_datetime, begin_datetime, end_datetime, basic_price })

afterEach(() => void vi.useRealTimers())

it.each([
  ['2026-06-05 08:00:00+08:00', '2026-06-05 10:00:00', '2026-06-05 12:00:00', '今日10:00'],
  ['2026-06-06 23:30:00+08:00', '2026-06-05 10:00:00', '2026-06-05 12:00:00', '昨日10:00'],
  ['2026-06-04 08:00:00+08:00', '2026-06-05 10:00:00', '2026-06-05 12:00:00', '06-05 10:00'],
  ['2026-06-05 08:00:00+08:00', '2026-06-05 10:00:00', '2026-06-06 18:00:00', '06-05 10:00'],
  ['2027-01-01 00:10:00+08:00', '2026-12-31 23:00:00', '2026-12-31 23:50:00', '昨日23:00'],
])('names at %s the time of a shoot from %s to %s', (now, begin, end, text) => {
  // timeText works out today whenever it is read, so the clock has to be set first. In the last
  // row it is still 31 December in UTC, but already the new year in China.
  vi.useFakeTimers({ now: new Date(now) })
  expect(new ScheduleEntry(order(begin, end)).timeText).toBe(text)
})

it('puts orders of one day together, and leaves out those without a date', () => {
  const times = ['2026-06-05 09:30:00', '2026-06-05 14:00:00', 'soon', '2026-06-06 09:30:00']
  const days = ScheduleDay.buildDays(times.map((time) => order(time, time, '399.55')))
  expect(days.map(({ date, entries, amount }) => [date, entries.length, amount])).toEqual([
    ['2026-06-05', 2, 799.1],
    ['2026-06-06', 1, 399.55],
  ])
  expect(new ScheduleDay('2026-06-07').amount).toBe(0)
  // An empty price counts as unreadable. Number('') alone would give 0 and hide that.
  expect(ScheduleDay.buildDays([order('2026-06-05', '', '')])[0]?.amount).toBeNaN()
})

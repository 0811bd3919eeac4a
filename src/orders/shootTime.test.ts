/*
 * Checks the calculations behind a booking: when a shoot ends and how that is worded, which start
 * times are offered, which day is the first that can be booked, and what a package costs. Working
 * hours, dates and the current time are fixed, so the results do not depend on the day of the run.
 */
import { expect, it } from 'vitest'
import { BookingSource } from '@/agreed/BookingSource'
import { share } from '@/agreed/prices'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { packagePrice } from '@/works/packagePrice'
import { type BookingRequest, findFirstDay, readOffer } from './bookingRequest'
import { endText, shootTime, startWheels } from './shootTime'

const hours = { opens: '09:00', closes: '18:00' }
const ofHours = (shoot_hour: string): SeriesPackage => ({ num: 1, shoot_hour, shoot_day: '' })
const ofDays = (shoot_day: string): SeriesPackage => ({ num: 1, shoot_hour: '', shoot_day })

// 30 hours from 09:00 are a day and 6 hours, so 15:00 on the next day. 240 hours end on the
// eleventh day, for which there is no word, so the date is shown. Packages by days ignore the
// chosen start: 3 days from 1 May run from 09:00 to 18:00 on 3 May.
it.each([
  [ofHours('4'), '10:00', '05-01 14:00', '当日 14:00'],
  [ofHours('6'), '20:00', '05-02 02:00', '次日 02:00'],
  [ofHours('4'), '20:00', '05-02 00:00', '次日 00:00'],
  [ofHours('30'), '09:00', '05-02 15:00', '次日 15:00'],
  [ofHours('240'), '09:00', '05-11 09:00', '05月11日 09:00'],
  [ofDays('1'), '09:00', '05-01 18:00', '当日 18:00'],
  [ofDays('3'), '15:30', '05-03 18:00', '三日 18:00'],
])('a shoot of %o from %s ends %s', (item, start, end, text) => {
  const shoot = shootTime(item, hours, '2026-05-01', start)
  expect(shoot).toEqual({ begin: `2026-05-01 ${item.shoot_day ? '09:00' : start}:00`, end: `2026-${end}:00` })
  expect(shoot && endText(shoot)).toBe(text)
})

it('offers all hours of the working day, including the closing hour', () => {
  // Only the hours are compared, so 09 and 11 both belong to the day.
  expect(startWheels({ opens: '09:30', closes: '11:00' })).toEqual([
    ['09', '10', '11'],
    ['00', '30'],
  ])
})

const request: BookingRequest = {
  packagesList: [ofHours('4')],
  ...{ schedule_range: '2026-01-01,2026-12-31', bookable: '9000', work_hours: '09:00,18:00' },
  activity_type: BookingSource.usual,
}

// 1 May 2026 is a Friday.
it.each<[string, Partial<BookingRequest>, string | undefined]>([
  ['today', {}, '2026-05-01'],
  ['after the days of notice', { bookable: '9002' }, '2026-05-03'],
  ['when the period begins', { schedule_range: '2026-06-06,2026-12-31' }, '2026-06-06'],
  ['after rest days and full days', { workdays: [1, 2], can_not_reserve_days: ['2026-05-04'] }, '2026-05-05'],
  ['never: the period is over', { schedule_range: '2026-01-01,2026-04-30' }, undefined],
  ['never: no packages', { packagesList: undefined }, undefined],
  ['never: a package without a length', { packagesList: [ofHours('')] }, undefined],
  ['never: no hours', { work_hours: '随时' }, undefined],
])('finds the first day that can be booked: %s', (_, change, day) => {
  // Each row changes a few fields of the valid request. With workdays 1 and 2, Friday to Sunday
  // drop out and Monday 4 May is full, which leaves Tuesday 5 May.
  const offer = readOffer({ ...request, ...change }, new Date('2026-05-01T08:00:00+08:00'))
  expect(offer && findFirstDay(offer.rules)).toBe(day)
})

it('calculates the same price as the server, to the fen', () => {
  for (const [fen, percent] of [
    [39950, 115],
    [10005, 90],
    [33333, 150],
    [1, 90],
  ] as const) {
    // The order of the two shares matters, as each may round. toBeCloseTo allows for the
    // floating-point error of turning the price back into fen.
    expect(Number(packagePrice(String(fen / 100), [percent, 90])) * 100).toBeCloseTo(share(share(fen, percent), 90))
  }
  // Without percentages a readable price stays as it is, and anything else becomes dashes.
  expect(['299', 299, undefined, '面议'].map((price) => packagePrice(price))).toEqual(['299', '299', '--', '--'])
})

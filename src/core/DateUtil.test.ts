/*
 * Checks how date texts are read, worded and counted, with the expected values given as UTC
 * moments or as China's clock shows them. Tests that depend on the present freeze the clock first,
 * mostly through `setNow`, and the hook after each test restores the real timers and the
 * environment. The time zone test also uses the server's own clock helpers, so that both sides
 * must agree on the same texts.
 */
import { hour, timeOf, timeText } from '@server/clock'
import { afterEach, describe, expect, it, vi } from 'vitest'
import {
  DateFormat,
  DateUtil,
  formatChineseDate,
  formatRelativeTime,
  formatTimeAgo,
  remainingSeconds,
} from './DateUtil'

/**
 * The text is read as China's time, like the texts under test, so the results do not depend on the
 * zone of the machine.
 */
const setNow = (text: string) => vi.useFakeTimers({ now: DateUtil.parse(text) })

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

describe('DateUtil.parse', () => {
  // Without a zone the text means China's time: midnight on 1 May is 16:00 UTC on 30 April. A zone
  // at the end takes precedence: 10:02 at +09:00 is 01:02 UTC. A text that merely begins like a
  // date gives undefined.
  it.each([
    ['2024-05-01', new Date('2024-04-30T16:00:00Z')],
    ['2024-5-1 10:02', new Date('2024-05-01T02:02:00Z')],
    ['2024-05-01 10:02:03', new Date('2024-05-01T02:02:03Z')],
    ['2024-05-01T10:02:03.045678', new Date('2024-05-01T02:02:03.045Z')],
    ['2024-05-01T10:02:03Z', new Date('2024-05-01T10:02:03Z')],
    ['2024-05-01T10:02:03+09:00', new Date('2024-05-01T01:02:03Z')],
    ['5', undefined],
    ['下周一', undefined],
    ['2024-05-01 noon', undefined],
    ['', undefined],
    [undefined, undefined],
  ])('%s', (text, date) => {
    expect(DateUtil.parse(text)).toEqual(date)
  })
})

it.each(['UTC', 'Asia/Tokyo', 'America/New_York'])(
  'reads and writes the times of the server on a phone in the zone %s',
  (zone) => {
    // In China it is already 02:30 on 3 May, while UTC and New York still have 2 May. So `isToday`
    // holds in each zone only if the day is China's.
    vi.useFakeTimers({ now: new Date('2026-05-02T18:30:00Z') })
    const readByPhone = (text: string) => {
      vi.stubEnv('TZ', zone)
      return [formatTimeAgo(text), remainingSeconds(text, '86400') / 3600, DateUtil.isToday('2026-05-03')]
    }
    vi.stubEnv('TZ', 'UTC')
    // The argument is evaluated before `readByPhone` changes the zone: the text is written under
    // UTC and read under the phone's zone. 4 of the 24 hours have passed, so 20 are left.
    expect(readByPhone(timeText(Date.now() - 4 * hour))).toEqual(['4小时前', 20, true])
    // The frozen time has no milliseconds. The printed text would lose them, and the comparison
    // would fail.
    expect(timeOf(formatChineseDate(new Date()))).toBe(Date.now())
  },
)

describe('times on the screen', () => {
  // Noon already counts as 下午, and the hours stay on the 24-hour clock.
  it.each([
    ['00:30', '上午00时30分'],
    ['11:59', '上午11时59分'],
    ['12:10', '下午12时10分'],
    ['13:45', '下午13时45分'],
  ])('writes %s with 上午 or 下午', (time, text) => {
    expect(DateUtil.amPmText(DateUtil.parse(`2026-05-02 ${time}`) as Date)).toBe(text)
  })

  // The rows stand at the limits, where the two wordings part. Minutes are cut, not rounded: 1
  // minute 59 seconds is still 刚刚 for a publication. A comment of exactly 30 minutes shows its
  // clock time, as 半小时前 begins at 31. After 23 hours a publication counts calendar days, but 00:01
  // seen at 23:59 is the same day and stays at 23小时前. A time in the future reads 刚刚.
  it.each([
    // now, then, of a comment, of a publication
    ['2024-05-15 10:00:00', '2024-05-15 10:05:00', '刚刚', '刚刚'],
    ['2024-05-15 10:00:00', '2024-05-15 09:58:01', '刚刚', '刚刚'],
    ['2024-05-15 10:00:00', '2024-05-15 09:58:00', '刚刚', '2分钟前'],
    ['2024-05-15 10:00:00', '2024-05-15 09:50:00', '今天 09时50分', '10分钟前'],
    ['2024-05-15 10:00:00', '2024-05-15 09:30:00', '今天 09时30分', '30分钟前'],
    ['2024-05-15 10:00:00', '2024-05-15 09:29:00', '半小时前', '半小时前'],
    ['2024-05-15 10:00:00', '2024-05-15 09:00:00', '1小时前', '1小时前'],
    ['2024-05-15 10:00:00', '2024-05-15 05:00:00', '5小时前', '5小时前'],
    ['2024-05-15 10:00:00', '2024-05-15 04:59:00', '今天 04时59分', '5小时前'],
    ['2024-05-15 10:00:00', '2024-05-14 11:00:00', '昨天 11时00分', '23小时前'],
    ['2024-05-15 10:00:00', '2024-05-14 10:59:00', '昨天 10时59分', '昨天'],
    ['2024-05-15 10:00:00', '2024-05-14 00:00:00', '昨天 00时00分', '昨天'],
    ['2024-05-15 10:00:00', '2024-05-13 23:59:59', '05月13日 23时59分', '2天前'],
    ['2024-05-15 23:59:00', '2024-05-15 00:01:00', '今天 00时01分', '23小时前'],
    ['2024-05-15 00:20:00', '2024-05-14 23:55:00', '昨天 23时55分', '25分钟前'],
    ['2024-05-15 00:20:00', '2024-05-14 18:00:00', '昨天 18时00分', '6小时前'],
    ['2024-01-01 00:20:00', '2023-12-31 12:00:00', '昨天 12时00分', '12小时前'],
    ['2024-01-01 00:20:00', '2023-12-30 12:00:00', '2023年12月30日', '2天前'],
    ['2024-01-01 00:20:00', '', '', ''],
    ['2024-01-01 00:20:00', undefined, '', ''],
  ])('at %s, %s reads %s and %s', (now, then, comment, publication) => {
    setNow(now)
    expect([formatRelativeTime(then), formatTimeAgo(then)]).toEqual([comment, publication])
  })

  it('formats a date by a pattern', () => {
    expect(formatChineseDate('2020-01-02 03:04:05')).toBe('2020-01-02 03:04:05')
    expect(formatChineseDate(new Date('2020-01-01T19:04:00Z'), DateFormat.ZH_MONTH_DAY_HOUR_MINUTE)).toBe(
      '01月02日 03时04分',
    )
    expect(formatChineseDate('soon')).toBeUndefined()
  })

  // A limit of 60 seconds ended 40 seconds ago and gives 0, not -40. A missing limit gives 0 too.
  it.each([
    ['1800', 1700],
    ['100', 0],
    ['60', 0],
    [undefined, 0],
  ])('of a limit of %s seconds that began 100 seconds ago, %s are left', (limit, left) => {
    setNow('2024-05-15 10:01:40')
    expect(remainingSeconds('2024-05-15 10:00:00', limit)).toBe(left)
  })

  it('calculates a time some minutes before the shoot', () => {
    // Ten minutes after midnight, so that 15 minutes earlier falls on the previous day and month.
    const shoot = '2024-05-01 00:10:00'
    const gathering = DateUtil.parse('2024-04-30 23:55')
    expect(DateUtil.minutesBefore(shoot, '15分钟')).toEqual(gathering)
    expect(DateUtil.minutesBefore(shoot, '15')).toEqual(gathering)
    expect(DateUtil.minutesBefore(shoot, '')).toEqual(DateUtil.parse(shoot))
  })
})

describe('calendar', () => {
  // 2100 is divisible by 100 but not by 400, so its February has 28 days. September 2024 begins on
  // a Sunday and needs no blanks.
  it.each([
    [2024, 2, 4, 29],
    [2100, 2, 1, 28],
    [2024, 9, 0, 30],
    [2024, 6, 6, 30],
  ])('%i-%i begins after %i blanks and has %i days', (year, month, blanks, days) => {
    const labels = DateUtil.monthDayLabels(year, month)
    // Without blanks `lastIndexOf` gives -1, and adding 1 makes that a count of 0.
    expect(labels.lastIndexOf('') + 1).toBe(blanks)
    expect(labels.slice(blanks)).toHaveLength(days)
    expect(labels.at(-1)).toBe(String(days))
  })

  it('finds the next and the previous month across the new year', () => {
    expect(DateUtil.nextMonth(2024, 12)).toEqual({ year: 2025, month: 1 })
    expect(DateUtil.previousMonth(2024, 1)).toEqual({ year: 2023, month: 12 })
  })

  it('compares days around midnight, and finds weekdays', () => {
    // One second past midnight: 23:59:59 is two seconds ago but another day, and today's own
    // midnight already lies before now.
    setNow('2024-05-15 00:00:01')
    expect(DateUtil.isToday('2024-05-14 23:59:59')).toBe(false)
    expect(DateUtil.isToday('2024-05-15')).toBe(true)
    expect(DateUtil.isBeforeNow(2024, 5, 15)).toBe(true)
    expect(DateUtil.isBeforeNow(2024, 5, 16)).toBe(false)
    expect(DateUtil.isSameDay('2024-05-15', 'soon')).toBe(false)
    expect(DateUtil.weekdayName('2024-05-19')).toBe('周日')
    // 1 September 2024 is a Sunday, which counts as 7 here, not 0.
    expect(DateUtil.firstWeekdayOfMonth(DateUtil.makeDate(2024, 9, 20))).toBe(7)
  })
})

/*
 * Builds the options of three dependent wheels, so that no day outside the given range can be
 * chosen. The outer call reads the limits once; the function it returns is called with the values
 * now shown and narrows months and days to fit them.
 */
import { DateUtil } from '@/core/DateUtil'

/**
 * Both ends are included: 6 to 8 with 月 gives the labels 6月, 7月, 8月 and the values "06", "07",
 * "08".
 */
const wheelOf = (first: number, last: number, unit: string) =>
  Array.from({ length: last - first + 1 }, (_, index) => ({
    label: `${first + index}${unit}`,
    value: String(first + index).padStart(2, '0'),
  }))

/** Wheels for year, month and day, from a first day like "2020-06-05" up to a last one. */
export function dayWheels(first: string, last: string) {
  const [firstYear = 0, firstMonth, firstDay] = first.split('-').map(Number)
  const [lastYear = 0, lastMonth, lastDay] = last.split('-').map(Number)
  return ([year = '', month = '']: readonly (string | undefined)[]) => {
    const isFirstYear = Number(year) === firstYear
    const isLastYear = Number(year) === lastYear
    const isFirstMonth = isFirstYear && Number(month) === firstMonth
    const isLastMonth = isLastYear && Number(month) === lastMonth
    // Only the number of non-empty labels matters: it is the last day of the month.
    const days = DateUtil.monthDayLabels(Number(year), Number(month)).filter((day) => day !== '')
    // A limit counts only while the wheels before it stand at that limit. From "2020-06-05", the
    // year 2020 starts at month 6 and 2020-06 at day 5, but 2020-07 starts at day 1.
    return [
      wheelOf(firstYear, lastYear, '年'),
      wheelOf((isFirstYear && firstMonth) || 1, (isLastYear && lastMonth) || 12, '月'),
      wheelOf((isFirstMonth && firstDay) || 1, (isLastMonth && lastDay) || days.length, '日'),
    ]
  }
}

import { DateUtil } from '@/core/DateUtil'

const wheelOf = (first: number, last: number, unit: string) =>
  Array.from({ length: last - first + 1 }, (_, index) => ({
    label: `${first + index}${unit}`,
    value: String(first + index).padStart(2, '0'),
  }))

/** Wheels for year, month and day, from the beginning of a year up to a last day like "2026-05-02". */
export function dayWheels(firstYear: number, last: string) {
  const [lastYear = 0, lastMonth, lastDay] = last.split('-').map(Number)
  return ([year = '', month = '']: readonly (string | undefined)[]) => {
    const isLastYear = Number(year) === lastYear
    const days = DateUtil.monthDayLabels(Number(year), Number(month)).filter((day) => day !== '')
    return [
      wheelOf(firstYear, lastYear, '年'),
      wheelOf(1, (isLastYear && lastMonth) || 12, '月'),
      wheelOf(1, (isLastYear && Number(month) === lastMonth && lastDay) || days.length, '日'),
    ]
  }
}

import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { showWheels } from '@/ui/dialogs/showWheels'

const firstYear = 1900
const usualStart = '1995-01-01'

const wheelOf = (first: number, last: number, unit: string) =>
  Array.from({ length: last - first + 1 }, (_, index) => ({
    label: `${first + index}${unit}`,
    value: String(first + index).padStart(2, '0'),
  }))

/** Lets choose a day up to today; gives it as "1996-02-11". */
export async function chooseBirthday(present: string | undefined): Promise<string | undefined> {
  const today = formatChineseDate(new Date(), DateFormat.YEAR_MONTH_DAY) as string
  const [thisYear = 0, thisMonth, thisDay] = today.split('-').map(Number)
  const chosen = await showWheels({
    title: '请选择生日',
    start: (DateUtil.parse(present) ? (present as string) : usualStart).split('-'),
    wheels: ([year = '', month = '']) => {
      const isThisYear = Number(year) === thisYear
      const days = DateUtil.monthDayLabels(Number(year), Number(month)).filter((day) => day !== '')
      return [
        wheelOf(firstYear, thisYear, '年'),
        wheelOf(1, (isThisYear && thisMonth) || 12, '月'),
        wheelOf(1, (isThisYear && Number(month) === thisMonth && thisDay) || days.length, '日'),
      ]
    },
  })
  return chosen?.join('-')
}

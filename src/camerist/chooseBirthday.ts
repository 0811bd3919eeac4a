import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { dayWheels } from '@/ui/dialogs/dayWheels'
import { showWheels } from '@/ui/dialogs/showWheels'

const firstYear = 1900
const usualStart = '1995-01-01'

/** Lets choose a day up to today; gives it as "1996-02-11". */
export async function chooseBirthday(present: string | undefined): Promise<string | undefined> {
  closeKeyboard()
  const today = formatChineseDate(new Date(), DateFormat.YEAR_MONTH_DAY) as string
  const chosen = await showWheels({
    title: '请选择生日',
    start: (DateUtil.parse(present) ? (present as string) : usualStart).split('-'),
    wheels: dayWheels(firstYear, today),
  })
  return chosen?.join('-')
}

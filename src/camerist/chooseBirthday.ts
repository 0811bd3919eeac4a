/*
 * Splits a day into the starting values of the wheels and joins the chosen values again. A missing
 * or unreadable day starts at 1995-01-01.
 */
import { DateUtil } from '@/core/DateUtil'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { dayWheels } from '@/ui/dialogs/dayWheels'
import { showWheels } from '@/ui/dialogs/showWheels'

const firstDay = '1900-01-01'
const usualStart = '1995-01-01'

/** Asks for a day up to today. Returns it like "1996-02-11". */
export async function chooseBirthday(present: string | undefined): Promise<string | undefined> {
  closeKeyboard()
  const chosen = await showWheels({
    title: '请选择生日',
    start: (DateUtil.parse(present) ? (present as string) : usualStart).split('-'),
    wheels: dayWheels(firstDay, DateUtil.today()),
  })
  // Undefined if nothing was chosen, so a caller can keep its old value.
  return chosen?.join('-')
}

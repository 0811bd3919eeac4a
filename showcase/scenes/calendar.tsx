/*
 * Shows CalendarView with choices that can really be made: a small wrapper holds the chosen dates
 * and hands them back to the view. Apart from the plain first state, the calendars open on next
 * month, and their sample days are taken from that same month.
 */
import dayjs from 'dayjs'
import { type ComponentProps, useState } from 'react'
import { DateFormat } from '@/core/DateUtil'
import { CalendarView } from '@/ui/visual/CalendarView'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

/** A month that lies ahead, so that its days may be chosen. */
const next = dayjs().add(1, 'month').startOf('month')
/**
 * The days used here go up to 26 and so exist in any month; dayjs would carry a 31 over into the
 * following month when the month is shorter.
 */
const day = (date: number) => next.date(date).format(DateFormat.YEAR_MONTH_DAY)
/**
 * dayjs counts months from 0, hence the 1: January comes as 0 and is passed as 1.
 */
const month = { year: next.year(), month: next.month() + 1 }

/**
 * Leaves out the two props that the wrapper sets itself, so a scene cannot pass them by mistake.
 */
type CalendarProps = Omit<ComponentProps<typeof CalendarView>, 'selectedDates' | 'onChanged'> & { start?: string[] }

function Calendar({ start = [], ...props }: CalendarProps) {
  // `start` counts at mount alone; later changes of it would not move the choice.
  const [dates, setDates] = useState(start)
  return <CalendarView {...props} selectedDates={dates} onChanged={setDates} />
}

export const group: SceneGroup = {
  title: '日历',
  scenes: [
    {
      name: 'CalendarView',
      height: 690,
      view: (
        <States
          wide
          of={{
            本月: <Calendar />,
            选一天: <Calendar {...month} start={[day(16)]} markedDates={[day(8), day(16)]} />,
          }}
        />
      ),
    },
    {
      name: '不可约的日子',
      height: 690,
      view: (
        <States
          wide
          of={{
            预约拍摄: (
              <Calendar
                {...month}
                start={[day(19)]}
                startDate={day(6)}
                endDate={day(26)}
                blockedDates={[day(14), day(15)]}
                blockedWeekdays={['周一']}
                cellAspectRatio={1.35}
              />
            ),
            选多天: (
              <Calendar
                {...month}
                multiSelect
                start={[day(8), day(9), day(21)]}
                blockedDates={[day(8), day(9), day(21)]}
                blockedWeekdays={['周一', '周二']}
              />
            ),
          }}
        />
      ),
    },
  ],
}

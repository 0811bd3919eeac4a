import { useEffect, useState } from 'react'
import { distinctUntilChanged, map, skip } from 'rxjs'
import type { AppBloc } from '@/core/bloc/AppBloc'
import { DataState, ResultState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { DateFormat, formatChineseDate, type YearMonth } from '@/core/DateUtil'
import { TabController, useTabIndex } from '@/ui/visual/TabController'
import type { ScheduleDay } from './ScheduleEntry'

const monthOf = (date: string): YearMonth => ({ year: Number(date.slice(0, 4)), month: Number(date.slice(5, 7)) })

/**
 * The days of a schedule, which of them is open, and the month shown above. The first day from today is open, until somebody turns
 * to another: that one stays open whatever is loaded. The month follows the day, and can be turned without it.
 */
export function useOpenDay(bloc: AppBloc) {
  const today = formatChineseDate(new Date(), DateFormat.YEAR_MONTH_DAY) ?? ''
  const [{ days, pager }, setSchedule] = useState(() => ({ days: [] as ScheduleDay[], pager: new TabController(0) }))
  const [chosenDate, setChosenDate] = useState<string>()
  const [turnedMonth, setTurnedMonth] = useState<YearMonth>()

  const show = (next: ScheduleDay[], date = today) => {
    const place = next.findIndex((day) => day.date >= date)
    const index = Math.max(place < 0 ? next.length - 1 : place, 0)
    // A new one has no way to go there: nothing moves by itself.
    setSchedule({ days: next, pager: index === pager.state.index ? pager : new TabController(index) })
  }
  useBlocListener(bloc, (state) => {
    if (state instanceof DataState) show(state.list ?? [], chosenDate)
    if (state instanceof ResultState) show([])
  })

  useEffect(() => {
    const turns = pager.states.pipe(
      map(({ index }) => index),
      distinctUntilChanged(),
      skip(1),
    )
    const subscription = turns.subscribe((index) => {
      setChosenDate(days[index]?.date)
      setTurnedMonth(undefined)
    })
    return () => subscription.unsubscribe()
  }, [pager, days])

  const openDate = days[useTabIndex(pager)]?.date
  // After the last shoot its day stays open, under the present month.
  const followed = chosenDate ?? (openDate && openDate > today ? openDate : today)
  return {
    today,
    days,
    pager,
    openDate,
    month: turnedMonth ?? monthOf(followed),
    turnMonth: setTurnedMonth,
    returnToToday() {
      setChosenDate(undefined)
      setTurnedMonth(undefined)
      show(days)
    },
  }
}

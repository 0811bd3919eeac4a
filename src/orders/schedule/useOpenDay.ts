import { useEffect, useState } from 'react'
import { distinctUntilChanged, map, skip } from 'rxjs'
import type { AppBloc } from '@/core/bloc/AppBloc'
import { DataState, ResultState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { DateUtil, type YearMonth } from '@/core/DateUtil'
import { TabController, useTabIndex } from '@/ui/visual/TabController'
import type { ScheduleDay } from './ScheduleEntry'

interface Schedule {
  days: ScheduleDay[]
  pager: TabController
  /** The day to which the user has turned. */
  chosenDate?: string
}

const monthOf = (date: string): YearMonth => ({ year: Number(date.slice(0, 4)), month: Number(date.slice(5, 7)) })

/** Opens the first day with shoots from the chosen day on, or from today. If there is none, the last one. */
function open({ days, pager, chosenDate }: Schedule): Schedule {
  const date = chosenDate ?? DateUtil.today()
  const place = days.findIndex((day) => day.date >= date)
  const index = Math.max(place < 0 ? days.length - 1 : place, 0)
  // A new pager begins at that day, without an animation.
  return { days, pager: index === pager.state.index ? pager : new TabController(index), chosenDate }
}

/**
 * The days of a schedule, which of them is open, and the month above. A day that the user has turned to stays open when the list loads
 * anew. The month follows the open day, but can also be turned alone.
 */
export function useOpenDay(bloc: AppBloc) {
  const [{ days, pager, chosenDate }, setSchedule] = useState<Schedule>(() => ({
    days: [],
    pager: new TabController(0),
  }))
  const [turnedMonth, turnMonth] = useState<YearMonth>()

  useBlocListener(bloc, (state) => {
    if (state instanceof DataState) setSchedule((before) => open({ ...before, days: state.list as ScheduleDay[] }))
    if (state instanceof ResultState) setSchedule((before) => open({ ...before, days: [] }))
  })

  useEffect(() => {
    const turns = pager.states.pipe(
      map(({ index }) => index),
      distinctUntilChanged(),
      skip(1),
    )
    const subscription = turns.subscribe((index) => {
      setSchedule((before) => ({ ...before, chosenDate: before.days[index]?.date }))
      turnMonth(undefined)
    })
    return () => subscription.unsubscribe()
  }, [pager])

  const today = DateUtil.today()
  const openDate = days[useTabIndex(pager)]?.date
  const followed = chosenDate ?? (openDate && openDate > today ? openDate : today)
  return {
    today,
    days,
    pager,
    openDate,
    month: turnedMonth ?? monthOf(followed),
    turnMonth,
    returnToToday() {
      setSchedule((before) => open({ ...before, chosenDate: undefined }))
      turnMonth(undefined)
    },
  }
}

import { memo, useEffect, useState } from 'react'
import { sameContent } from '@/core/bloc/sameContent'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { useLatest } from '@/core/useLatest'
import { AppImages } from '@/ui/AppImages'
import { type BookingRules, isBlocked, isOutside } from './bookingRules'
import styles from './CalendarView.module.css'
import { CalendarWeekHeader } from './CalendarWeekHeader'
import { PagerFrame } from './PagerFrame'
import { RoundUnderlineTabIndicator } from './RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from './TabController'

const monthTitles = Array.from({ length: 12 }, (_, month) => `${month + 1}月`)

/** All days are texts like "2026-05-02". One that cannot be read is left out. */
interface CalendarViewProps {
  selectedDates: string[]
  /** Gets all chosen days after each tap on a day that may be chosen. */
  onChanged: (dates: string[]) => void
  multiSelect?: boolean
  /** The month shown first; the present one if left out. */
  year?: number
  month?: number
  startDate?: string
  endDate?: string
  blockedDates?: string[]
  /** "周一" to "周日". */
  blockedWeekdays?: string[]
  /** Days with a dot under them, such as those with a price of their own. */
  markedDates?: string[]
  /** Width by height of a day. */
  cellAspectRatio?: number
}

const dayOf = (date: Date | string | undefined) => formatChineseDate(date, DateFormat.YEAR_MONTH_DAY)
const daysOf = (dates: string[]) => dates.map(dayOf).filter((day) => day !== undefined)

/** Chooses days, month by month. The weeks begin on Sunday, and all months are equally high. */
export function CalendarView(props: CalendarViewProps) {
  const { onChanged, multiSelect = false, blockedDates = [], blockedWeekdays = [], cellAspectRatio = 1.3 } = props
  const [today] = useState(DateUtil.today)
  const [thisYear = 0, thisMonth = 0] = today.split('-').map(Number)
  const { year = thisYear, month = thisMonth } = props
  // Months are numbered across years (year × 12 + month), so that the one after December is January.
  const months = useTabs(year * 12 + month - 1)
  const shown = useTabIndex(months)
  const strip = useTabs(shown % 12)
  useEffect(() => strip.select(shown % 12), [strip, shown])

  const selected = daysOf(props.selectedDates)
  const marked = daysOf(props.markedDates ?? [])
  const rules = {
    today: DateUtil.today(),
    startDate: dayOf(props.startDate),
    endDate: dayOf(props.endDate),
    blockedDates: daysOf(blockedDates),
    blockedWeekdays,
  }

  const choose = useLatest((day: string) => {
    if (!multiSelect) onChanged([day])
    else onChanged(selected.includes(day) ? selected.filter((other) => other !== day) : [...selected, day])
  })

  return (
    <div>
      <div className={styles.header}>
        <span className={styles.year}>{Math.floor(shown / 12)}年</span>
        <RoundUnderlineTabIndicator
          tabs={strip}
          titles={monthTitles}
          onTap={(place) => months.select(shown - (shown % 12) + place)}
          className={styles.months}
          scrolls
          underTitle
          inset={0}
          thickness={2}
        />
        <button type="button" className={styles.next} aria-label="下个月" onClick={() => months.select(shown + 1)}>
          <img src={AppImages.rightArrow} alt="" />
        </button>
      </div>
      <CalendarWeekHeader className={styles.week} />
      <PagerFrame
        tabs={months}
        count={Number.POSITIVE_INFINITY}
        places={[shown - 1, shown, shown + 1]}
        style={{ height: 'auto', aspectRatio: (7 * cellAspectRatio) / 6 }}
        buildPage={(place) => {
          const start = `${Math.floor(place / 12)}-${String((place % 12) + 1).padStart(2, '0')}-`
          const ownOf = (days: string[]) => days.filter((day) => day.startsWith(start))
          const own = { selected: ownOf(selected), marked: ownOf(marked) }
          return <CalendarMonthDays start={start} {...own} {...{ rules, multiSelect, choose }} />
        }}
      />
    </div>
  )
}

interface CalendarMonthDaysProps {
  /** What the dates of this month begin with: "2026-05-". */
  start: string
  selected: string[]
  marked: string[]
  rules: BookingRules
  multiSelect: boolean
  choose: (day: string) => void
}

/** The days of one month. Memoized, so that a tap redraws only the month of the tapped day. */
const CalendarMonthDays = memo(function CalendarMonthDays(props: CalendarMonthDaysProps) {
  const { start, selected, marked, rules, multiSelect, choose } = props
  const [year = 0, month = 0] = start.split('-').map(Number)
  return (
    <div className={styles.days}>
      {DateUtil.monthDayLabels(year, month).map((label, place) => {
        const day = start + label.padStart(2, '0')
        const blocked = isBlocked(day, rules)
        const outside = isOutside(day, rules)
        return label ? (
          <button
            key={day}
            type="button"
            aria-label={`${month}月${label}日`}
            aria-pressed={selected.includes(day)}
            disabled={outside || (blocked && !multiSelect)}
            data-today={day === rules.today || undefined}
            data-outside={outside || undefined}
            data-blocked={blocked || undefined}
            data-marked={marked.includes(day) || undefined}
            onClick={() => choose(day)}
          >
            <span>{label}</span>
          </button>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell is its place
          <i key={place} />
        )
      })}
    </div>
  )
}, sameContent)

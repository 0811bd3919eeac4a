import { useDrag } from '@use-gesture/react'
import { useRef } from 'react'
import { DateUtil, type YearMonth } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './CalendarMonthGrid.module.css'
import type { ScheduleDay } from './ScheduleEntry'

interface MonthHeaderViewProps extends YearMonth {
  onMonthChanged: (month: YearMonth) => void
  onOrderList: () => void
  onOrderSearch: () => void
  /** An order waits for the photographer's answer. It may not be in the calendar yet. */
  isAsked: boolean
}

/** Shows the month, and changes it by arrows or by a drag across its name. */
export function MonthHeaderView(props: MonthHeaderViewProps) {
  const { year, month, onMonthChanged, onOrderList, onOrderSearch, isAsked } = props
  const title = useRef<HTMLHeadingElement>(null)
  const showPrevious = () => onMonthChanged(DateUtil.previousMonth(year, month))
  const showNext = () => onMonthChanged(DateUtil.nextMonth(year, month))
  useDrag(
    ({ event, movement: [way], last }) => {
      // Keeps the tabs around the schedule from following the same drag.
      if (event.cancelable) event.preventDefault()
      if (last && way > 0) showNext()
      if (last && way < 0) showPrevious()
    },
    { target: title, axis: 'x', threshold: 5, pointer: { touch: true }, eventOptions: { passive: false } },
  )
  return (
    <header className={styles.header}>
      <DebouncedTapArea data-small className={styles.search} aria-label="搜索订单" onTap={onOrderSearch}>
        <img src={AppImages.orderSearch} alt="" />
      </DebouncedTapArea>
      <button type="button" className={styles.step} aria-label="上个月" onClick={showPrevious}>
        <img src={AppImages.backWhite} alt="" />
      </button>
      <h2 ref={title}>
        {year}年{month}月
      </h2>
      <button type="button" className={styles.step} aria-label="下个月" onClick={showNext}>
        <img src={AppImages.nextWhite} alt="" />
      </button>
      <DebouncedTapArea data-small className={styles.list} aria-label="订单管理" onTap={onOrderList}>
        <img src={AppImages.orderManage} alt="" />
        {isAsked && <i className={styles.dot} role="img" aria-label="有新订单" />}
      </DebouncedTapArea>
    </header>
  )
}

interface CalendarMonthGridProps extends YearMonth {
  /** The days with orders, of all months. */
  days: ReadonlyMap<string, ScheduleDay>
  /** "2026-07-04" */
  selected: string | undefined
  today: string
  onSelect: (date: string) => void
}

/** A month. Days on which orders begin show their number and total price, and only these can be tapped. */
export function CalendarMonthGrid({ year, month, days, selected, today, onSelect }: CalendarMonthGridProps) {
  const start = `${year}-${String(month).padStart(2, '0')}-`
  return (
    <div className={styles.days}>
      {DateUtil.monthDayLabels(year, month).map((label, place) => {
        const date = start + label.padStart(2, '0')
        return label ? (
          <CalendarDayCell
            key={date}
            label={label}
            day={days.get(date)}
            isSelected={date === selected}
            isPast={date < today}
            isToday={date === today}
            onTap={() => onSelect(date)}
          />
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell is its place
          <i key={place} />
        )
      })}
    </div>
  )
}

interface CalendarDayCellProps {
  label: string
  day: ScheduleDay | undefined
  isSelected: boolean
  isPast: boolean
  isToday: boolean
  onTap: () => void
}

function CalendarDayCell({ label, day, isSelected, isPast, isToday, onTap }: CalendarDayCellProps) {
  return (
    <button
      type="button"
      disabled={!day}
      aria-pressed={isSelected}
      aria-current={isToday ? 'date' : undefined}
      data-past={isPast || undefined}
      onClick={onTap}
    >
      <span>
        {label}
        {day && <i>/{day.entries.length}</i>}
      </span>
      {day && <small>{moneyText(day.amount)}</small>}
    </button>
  )
}

/*
 * Provides two calendar steps of the series form: one blocks days, the other stores a price
 * percentage for a single chosen day. Both read the series through useSeriesStep, and daysOf turns
 * that record into the props of CalendarView, so the two calendars show the same period, closed
 * weekdays and blocked days. Edits go back through work.change with just the field that changed.
 * The first page hands its current blocked days to the second when opening it, because the second
 * page's own form may not have them yet.
 */
import { useState } from 'react'
import { dayPercent } from '@/agreed/prices'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import { specialPriceStep, stepOf } from '@/publish/seriesSteps'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { CalendarView } from '@/ui/visual/CalendarView'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { packagePrice } from '@/works/packagePrice'
import styles from './BookableCalendarPage.module.css'
import { closedWeekdays } from './bookingTimes'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/specialDataSettingPage': SeriesStepProps
    '/specialDataPricePage': SpecialDatePricePageProps
  }
}

interface SpecialDatePricePageProps extends SeriesStepProps {
  /** The blocked days as the calendar below this page has them: for an existing series, the form gets them only by 保存. */
  can_not_reserve_days?: string[]
}

/** What the calendars show of a series: its period, its closed weekdays and its blocked days. */
function daysOf({ schedule_range = '', workdays, can_not_reserve_days = [] }: SeriesPageRecord) {
  // The period is one text with a comma between its ends, such as '2025-01-01,2025-06-30'. Without
  // a period the split gives [''], so startDate is '' and endDate is undefined.
  const [startDate, endDate] = schedule_range.split(',')
  return { startDate, endDate, blockedWeekdays: closedWeekdays(workdays), blockedDates: can_not_reserve_days }
}

/** Lets the photographer block days for this series. */
export function BookableCalendarPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.specialDataSettingPage), series_type)
  const { can_not_reserve_days = [] } = work.form
  return (
    <SeriesStepFrame work={work} title="日历设置">
      <CalendarView
        {...daysOf(work.form)}
        multiSelect
        selectedDates={can_not_reserve_days}
        onChanged={(days) => work.change({ can_not_reserve_days: days })}
      />
      <div className={styles.advice}>
        <h2>温馨提示：</h2>
        <p>此处设置仅对本服务有效，其他在售服务仍可被预订。</p>
        <p>系统默认档期内全部可接受预订 ，可设置特殊日期不接受预订，通过点选日期切换预订状态。</p>
        <p>带划线日期表示不接受预订</p>
        <p>无划线深色日期表示可接受预订</p>
        <p>无划线浅色日期为档期外日期，不接受预订</p>
      </div>
      <DebouncedTapArea
        className={styles.prices}
        onTap={() => navigator.push(RouteTable.specialDataPricePage, { series_type, can_not_reserve_days })}
      >
        特殊日期价格设置
        <img src={AppImages.rightArrow} alt="" />
      </DebouncedTapArea>
    </SeriesStepFrame>
  )
}

/** Days on which a series costs more or less than usual. */
export function SpecialDatePricePage({ series_type, can_not_reserve_days }: SpecialDatePricePageProps) {
  const work = useSeriesStep(specialPriceStep, series_type)
  const { price_float_days = {}, packages = [] } = work.form
  // Days handed over by the previous page win over those in the form. An empty list is truthy, so
  // it replaces them as well; the form's list stays only if the argument is absent.
  const days = daysOf({ ...work.form, ...(can_not_reserve_days && { can_not_reserve_days }) })
  // A day whose percentage works out at 100 keeps its entry in the map but gets no mark in the
  // calendar.
  const special = Object.keys(price_float_days).filter((other) => dayPercent(price_float_days, other) !== 100)
  const [day, setDay] = useState<string>()
  const [percent, setPercent] = useState('')
  // Deselecting a day arrives as an empty list, which becomes ''. That is falsy, so the calendar
  // shows no selection and `type` refuses input until a day is chosen again.
  const choose = ([chosen = '']: string[]) => {
    closeKeyboard()
    setDay(chosen)
    setPercent(price_float_days[chosen] ?? '100')
  }
  const type = (text: string) => {
    if (!day) return showToast('请选择日期')
    setPercent(text)
    // The map is copied, not altered, and the entries of the other days go along. Typing 80 for
    // one day while another has '120' passes on both.
    work.change({ price_float_days: { ...price_float_days, [day]: text } })
  }
  return (
    <SeriesStepFrame work={work}>
      <CalendarView {...days} selectedDates={day ? [day] : []} markedDates={special} onChanged={choose} />
      <PriceFloatHint percent={percent} price={packages[0]?.basic_price} onChange={type} />
    </SeriesStepFrame>
  )
}

interface PriceFloatHintProps {
  percent: string
  /** An example price. It shows that "20" means a fifth of the price, not 20 % more. */
  price?: string
  onChange: (text: string) => void
}

function PriceFloatHint({ percent, price, onChange }: PriceFloatHintProps) {
  // An empty field gives 0 and unreadable text gives NaN; neither is above 0, so the example price
  // is hidden. For '20' the share is 20, and the example sets the plain price beside the price at
  // that share.
  const share = Number(percent)
  return (
    <div className={styles.advice}>
      <div className={styles.percent}>
        在基础价格之上浮动
        <span>
          <AppTextField
            value={percent}
            onChange={onChange}
            kind={TextInputKind.number}
            label="价格浮动百分比"
            size={16}
            color={colors.dark}
            maximumLength={3}
            selectsText
            height={36}
            showDivider={false}
          />
        </span>
        %{price && share > 0 && <b>{`${packagePrice(price)}元 → ${packagePrice(price, [share])}元`}</b>}
      </div>
      <h2>温馨提示：</h2>
      <p>100%表示维持原价，低于100%表示优惠折扣，高于100%表示上浮价格。</p>
    </div>
  )
}

/*
 * Shows the booking rules of a series and lets each be changed through wheels or a switch. Values
 * come from the form of useSeriesStep; on opening, absent ones are filled in, so that what the
 * page displays is also what the form holds. Each chooser converts the stored text into wheel
 * positions, waits for the dialog, and writes the result back in the stored shape through change.
 * A dismissed dialog leaves the form as it was.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { DateUtil } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { stepOf } from '@/publish/seriesSteps'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { dayWheels } from '@/ui/dialogs/dayWheels'
import { showRangeWheels, showWheels } from '@/ui/dialogs/showWheels'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './BookingSettingsPage.module.css'
import { rangeOf, usualTimes, weekdays, workdayNames, workdaysBetween } from './bookingTimes'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/bookingSettingPage': SeriesStepProps
  }
}

const lastDay = '2100-12-31'
/**
 * The texts '00' to '23', padded so that they match the two digits cut from a stored time.
 */
const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'))

/**
 * Cuts a stored range into exactly two texts. 'a,b' gives 'a' and 'b', a range without a comma
 * gives the same text twice, and an absent range gives two empty texts, so callers can split and
 * slice without checks.
 */
const endsOf = (range = '') => {
  const ends = range.split(',')
  return [ends[0] ?? '', ends.at(-1) ?? ''] as const
}

/** How soon, on which days and at which hours customers can book, and whether the photographer reviews each booking first. */
export function BookingSettingsPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.bookingSettingPage), series_type)
  const { form, change } = work
  const { schedule_range, work_hours, workdays = [], bookable = '', flash } = form
  const notices = SeriesSettingsCache.settings.bookable?.data ?? {}
  // The settings may hold something other than a table of labels; then there is nothing to choose
  // from, and the lookups below still work.
  const labels = typeof notices === 'object' ? notices : {}
  const isFlash = flash === '1'

  // The defaults that the page shows count as chosen.
  const fillIn = useEffectEvent(() => {
    // Spreading false adds nothing, so a notice that was already chosen is kept. Otherwise the
    // first key of the table becomes the choice.
    const missing = { ...usualTimes(form), ...(!bookable && { bookable: Object.keys(labels)[0] }) }
    if (Object.keys(missing).length > 0) work.fillIn(missing)
  })
  // Runs once, after the first render. The effect event reads the form as it is then, which is why
  // the dependency list can stay empty.
  useEffect(() => fillIn(), [])

  const chooseNotice = async () => {
    const wheel = Object.entries(labels).map(([value, label]) => ({ value, label }))
    const chosen = await showWheels({ title: '提前可预订', wheels: [wheel], start: [bookable], isShort: true })
    if (chosen?.[0]) change({ bookable: chosen[0] })
  }
  const choosePeriod = async () => {
    const [first, last] = endsOf(schedule_range)
    // The period of an existing series may have begun years ago.
    const start = [first, DateUtil.today()].sort()[0]?.slice(0, 4)
    // Dates written year first sort correctly as text, so the wheels start in January of the
    // earlier year. For a period from 2023-05-10 that is 2023-01-01, and the stored beginning can
    // still be found on the wheels.
    const chosen = await showRangeWheels({
      title: '摄影服务拍摄档期',
      labels: ['开始日期', '结束日期'],
      wheels: dayWheels(`${start}-01-01`, lastDay),
      start: [first.split('-'), last.split('-')],
    })
    // Each end comes back as its parts, so ['2025', '03', '01'] is joined to '2025-03-01' before
    // rangeOf combines the two.
    if (chosen) change({ schedule_range: rangeOf(chosen[0].join('-'), chosen[1].join('-')) })
  }
  // The form holds the workdays as a list, but the page and the wheel deal only with the first and
  // last name. workdaysBetween turns the chosen pair into a list again.
  const [firstWorkday, lastWorkday] = workdayNames(workdays)
  const chooseWorkdays = async () => {
    const chosen = await showRangeWheels({
      title: '每周工作日',
      labels: ['开始时间', '结束时间'],
      wheels: [weekdays],
      start: [[firstWorkday], [lastWorkday]],
    })
    if (chosen) change({ workdays: workdaysBetween(chosen[0][0] ?? '', chosen[1][0] ?? '') })
  }
  const chooseHours = async () => {
    // One entry for each of the three wheels: '09:30' becomes '09', ':' and '30'. The colon has a
    // wheel with a single value, so joining the result without a separator restores the time.
    const [opens, closes] = endsOf(work_hours).map((time) => [time.slice(0, 2), ':', time.slice(3)])
    const chosen = await showRangeWheels({
      title: '每天服务时间段',
      labels: ['开始时间', '结束时间'],
      wheels: [hours, [':'], ['00', '30']],
      start: [opens ?? [], closes ?? []],
      isNarrow: true,
    })
    if (chosen) change({ work_hours: rangeOf(chosen[0].join(''), chosen[1].join('')) })
  }
  /** Turns 闪订 off, but only after the photographer has confirmed the consequences. */
  const endFlash = async () => {
    // Leaving the confirmation in any way that does not return exactly true keeps the setting on.
    if ((await navigator.push(RouteTable.closeQucikReservePage)) === true) change({ flash: '0' })
  }

  return (
    <SeriesStepFrame work={work} title="基本预订设置">
      <Rule title="提前可预订" note="用户需要提前几天预订" onTap={chooseNotice}>
        {labels[bookable]}
      </Rule>
      <Rule title="摄影服务拍摄档期" note="本摄影服务在以下时间范围内拍摄" onTap={choosePeriod}>
        {rangeText(endsOf(schedule_range))}
      </Rule>
      <Rule title="每周工作日" onTap={chooseWorkdays}>
        {rangeText([firstWorkday, lastWorkday])}
      </Rule>
      <Rule title="每天服务时间段" onTap={chooseHours}>
        {rangeText(endsOf(work_hours))}
      </Rule>
      <section className={styles.flash}>
        <SwitchRow
          className={styles.switch}
          title="闪订"
          value={isFlash}
          onChange={(isOn) => (isOn ? change({ flash: '1' }) : endFlash())}
        />
        <p>{isFlash ? '默认所有客户均可闪订可预订日期' : '闪订关闭'}</p>
        {isFlash && (
          <DebouncedTapArea data-small className={styles.review} onTap={endFlash}>
            我想审核每一个预订申请
          </DebouncedTapArea>
        )}
      </section>
    </SeriesStepFrame>
  )
}

interface RuleProps {
  title: string
  note?: string
  onTap: () => void
  children: ReactNode
}

const Rule = ({ title, note, onTap, children }: RuleProps) => (
  <DebouncedTapArea className={styles.rule} onTap={onTap}>
    {title}
    {note && <small>{note}</small>}
    <span className={styles.value}>{children}</span>
  </DebouncedTapArea>
)

const rangeText = ([first, last]: readonly [first: string, last: string]) => `${first}       ——       ${last}`

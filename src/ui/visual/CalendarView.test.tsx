/*
 * Taps through a calendar whose chosen days are held by a small parent component, and checks what
 * that parent is told. The clock stands at 30 December 2027, which settles the month shown first
 * where a test names none. The last test counts which months are drawn again after a tap.
 */
import { type ComponentProps, useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { DateUtil } from '@/core/DateUtil'
import { CalendarView } from './CalendarView'

const told = vi.fn()

function Calendar({ start = [], ...props }: Partial<ComponentProps<typeof CalendarView>> & { start?: string[] }) {
  const [dates, setDates] = useState(start)
  const change = (next: string[]) => {
    told(next)
    setDates(next)
  }
  // New arrays with each render, as pages have them.
  return <CalendarView {...props} selectedDates={dates} onChanged={change} blockedDates={['2028-02-14', 'soon']} />
}

beforeEach(() => {
  told.mockClear()
  // Only `Date` is faked: timers have to go on running for the assertions that wait.
  vi.useFakeTimers({ toFake: ['Date'], now: DateUtil.makeDate(2027, 12, 30) })
})
afterEach(() => vi.useRealTimers())

it('goes from December to January, and to a leap day', async () => {
  const screen = await render(<Calendar />)
  // One step leads from 24335 (2027 × 12 + 11) to 24336, which is place 0 of 2028: January.
  const next = screen.getByRole('button', { name: '下个月' })
  await next.click()
  await expect.element(screen.getByText('2028年')).toBeVisible()
  await expect.element(screen.getByRole('tab', { name: '1月', exact: true })).toHaveAttribute('aria-selected', 'true')
  await next.click()
  await screen.getByRole('button', { name: '2月29日' }).click()
  expect(told.mock.calls).toEqual([[['2028-02-29']]])
})

// A single choice is replaced, and a second tap on 15 keeps it. Among several days the second tap
// on 12 removes it, and the blocked 14 can be chosen.
it.each([
  { choice: 'one day', multiSelect: false, taps: ['12', '15', '15'], dates: ['2028-02-15'] },
  { choice: 'several days', multiSelect: true, taps: ['12', '14', '15', '12'], dates: ['2028-02-14', '2028-02-15'] },
])('chooses $choice', async ({ multiSelect, taps, dates }) => {
  const screen = await render(<Calendar year={2028} month={2} multiSelect={multiSelect} />)
  for (const day of taps) await screen.getByRole('button', { name: `2月${day}日` }).click()
  expect(told).toHaveBeenCalledTimes(taps.length)
  expect(told).toHaveBeenLastCalledWith(dates)
})

it('redraws only the month of the tapped day, not the three that are mounted', async () => {
  const screen = await render(<Calendar year={2028} month={2} start={['2028-02-01']} />)
  // Spied on after the first drawing, so only redraws count. The old day and the new one both lie
  // in February, so the props of January and March keep their content.
  const draw = vi.spyOn(DateUtil, 'monthDayLabels')
  const day = screen.getByRole('button', { name: '2月16日' })
  await day.click()
  await expect.element(day).toHaveAttribute('aria-pressed', 'true')
  expect(draw.mock.calls).toEqual([[2028, 2]])
})

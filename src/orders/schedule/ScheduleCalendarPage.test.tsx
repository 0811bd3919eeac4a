/*
 * Renders the schedule page in a browser and checks what a photographer sees, with ApiClient.get
 * replaced by answers from each test. Shoots lie a number of days before or after the current day,
 * so the expectations hold whenever the tests run. Changes reach the page through the event bus
 * and orderDots, as they do in the app, and the number of requests tells which part of the list
 * was loaded again.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { eventBus, OrderCardEvent, TabSwitchEvent } from '@/core/eventBus'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { orderDots } from '@/orders/orderDots'
import { ScheduleCalendarPage } from './ScheduleCalendarPage'

// With spy the module keeps its real code, so ApiResponse still works while the answers of
// ApiClient.get can be set.
vi.mock('@/net/ApiClient', { spy: true })

const dayFromNow = (days: number) =>
  formatChineseDate(new Date(Date.now() + days * 86_400_000), DateFormat.YEAR_MONTH_DAY)
/**
 * The id is made of day and nickname: the same shoot in a later answer has the same id, and two
 * shoots of one day differ.
 */
const order = (days: number, nickname: string, basic_price = '500') => {
  const date = dayFromNow(days)
  const times = { begin_datetime: `${date} 09:30:00`, end_datetime: `${date} 11:30:00` }
  return { order_id: `${days} ${nickname}`, status: '5', camerist_id: 'deer', nickname, basic_price, ...times }
}
/**
 * Answers like a server that respects the requested days: since is included, before is not.
 * Comparing text is enough, as the dates are zero-padded and begin with the year. Pass the orders
 * sorted by time, because buildDays only joins neighbours.
 */
const answer = (...orders: ReturnType<typeof order>[]) =>
  vi.mocked(ApiClient.get).mockImplementation(async (_path, params) => {
    const { since = '', before = '9999' } = params as Record<string, string>
    const orders_info_list = orders.filter(({ begin_datetime: at }) => at >= since && at < before)
    return new ApiResponse('90', { data: { orders_info_list } })
  })
const fail = () => vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))

const dayNumber = (days: number) => String(Number(dayFromNow(days).slice(8)))
/**
 * The slash ends the day number, so that day 1 is not found in "12/3".
 */
const isChosen = (days: number) =>
  expect.element(page.getByRole('button', { pressed: true }).first()).toHaveTextContent(`${dayNumber(days)}/`)
/**
 * "2026-05-04" becomes "2026年5月", without the leading zero.
 */
const monthOf = (days: number) => dayFromNow(days).replace(/^(\d+)-0?(\d+)-.*/, '$1年$2月')
const isShown = (name: string) => expect.element(page.getByText(name)).toBeVisible()

// mockClear forgets the counted calls but not the answers, so each test sets its own answer before
// it renders.
beforeEach(() => {
  vi.mocked(ApiClient.get).mockClear()
  startTestPage()
  AppGlobals.currentUser = UserProfile.of({ username: 'deer', nickname: '林见鹿' })
})

it('opens the next shoot, shows any other without a request, and stays there when orders change', async () => {
  // 300 days ago is beyond the 60 recent days, so this shoot comes with the second request. The
  // first day from today on is the one in 2 days, with 500 + 700 = 1200.
  answer(order(-300, '老友'), order(-3, '旧客'), order(2, '小鱼'), order(2, '阿树', '700'), order(40, '远山'))
  await render(<ScheduleCalendarPage />)
  await isShown('小鱼')
  await isShown('阿树')
  await expect.element(page.getByText('1200.00')).toBeVisible()
  await isChosen(2)

  const next = page.getByRole('button', { name: '下个月' })
  // Turning the month does not open another day. Depending on the date, one or two clicks are
  // needed.
  while (!page.getByRole('heading', { name: monthOf(40) }).query()) await next.click()
  await page.getByRole('button', { name: `${dayNumber(40)}/1` }).click()
  await isShown('远山')
  // One request for recent and coming shoots, one for older ones.
  expect(ApiClient.get).toHaveBeenCalledTimes(2)

  // The shoot of tomorrow would now be the next one, but the day that the user chose has to stay
  // open.
  answer(order(1, '新客'), order(2, '小鱼'), order(40, '远山'))
  for (const id of ['1', '2', '3']) eventBus.fire(new OrderCardEvent(id, '5'))
  await vi.waitFor(() => expect(ApiClient.get).toHaveBeenCalledTimes(3))
  await isShown('远山')
  await isChosen(40)

  // Switching to this tab forgets the chosen day, so the page opens the next shoot again, now the
  // one of tomorrow.
  eventBus.fire(new TabSwitchEvent(3, '1'))
  await isShown('新客')
  await isChosen(1)

  // Old shoots are kept, though they were not loaded again.
  const previous = page.getByRole('button', { name: '上个月' })
  while (!page.getByRole('heading', { name: monthOf(-300) }).query()) await previous.click()
  await page.getByRole('button', { name: `${dayNumber(-300)}/1` }).click()
  await isShown('老友')
})

it('drops a cancelled shoot, also if the server ignores the requested days and sends all shoots', async () => {
  // Both requests get the full list here. Without the filters in useScheduleList, the old shoot
  // would be there twice.
  const answerAll = (...orders_info_list: ReturnType<typeof order>[]) =>
    vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: { orders_info_list } }))
  answerAll(order(-300, '老友'), order(2, '小鱼'), order(2, '阿树'))
  await render(<ScheduleCalendarPage />)
  await isShown('小鱼')
  await vi.waitFor(() => expect(ApiClient.get).toHaveBeenCalledTimes(2))
  answerAll(order(-300, '老友'), order(2, '阿树'))
  eventBus.fire(new OrderCardEvent('1', '5'))
  await expect.element(page.getByText('小鱼')).not.toBeInTheDocument()
  await isShown('阿树')
})

it('does not show a failed load as an empty schedule, and keeps the shoots when a later load fails', async () => {
  fail()
  await render(<ScheduleCalendarPage />)
  const retry = page.getByRole('button', { name: '加载失败' })
  await expect.element(retry).toBeVisible()
  answer()
  await retry.click()
  await isShown('暂无拍摄日程')
  const request = page.getByRole('button', { name: '有预约等待您处理' })
  await expect.element(request).not.toBeInTheDocument()
  orderDots.next(['answers'])
  await expect.element(request).toBeVisible()
  await expect.element(page.getByRole('heading', { name: monthOf(0) })).toBeVisible()

  // A price that cannot be read makes the amount of the day NaN, but the shoot must still be
  // shown.
  answer(order(-40, '旧客', 'unknown'))
  eventBus.fire(new TabSwitchEvent(3, '1'))
  await isShown('旧客')
  // The hint stays when there are shoots, too.
  await expect.element(request).toBeVisible()
  // With past shoots only, the last one is open, yet the month above stays the current one.
  await expect.element(page.getByRole('heading', { name: monthOf(0) })).toBeVisible()
  fail()
  eventBus.fire(new TabSwitchEvent(3, '1'))
  await vi.waitFor(() => expect(ApiClient.get).toHaveBeenCalledTimes(4))
  await isShown('旧客')
})

/*
 * Tests the list of orders in delivery: its rows, the numbers on its filter chips, and what
 * happens when orders move on while the user is working. A small fake server filters a given set
 * of orders by the requested statuses. Each test changes that set and triggers a load by a tap, an
 * event or the app's return to the foreground, then compares rows and counts.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { appLifecycle } from '@/platform/appWindow'
import { RefinedAlbumManagePage } from './RefinedAlbumManagePage'

vi.mock('@/net/ApiClient', { spy: true })

const photographer = '100000201'
/**
 * The id follows from the nickname, for example 'order of 阿树', so that events and request bodies
 * can name an order without a lookup.
 */
const order = (nickname: string, status: string) => ({
  ...{ order_id: `order of ${nickname}`, nickname, status, camerist_id: photographer },
  begin_datetime: '2026-07-04 09:30:00',
})
type Order = Partial<ReturnType<typeof order>>
/** The server has these orders, and answers with those in the requested statuses. */
const answer = (...orders: Order[]) =>
  vi.mocked(ApiClient.get).mockImplementation(async (_, query) => {
    // The page may ask for several statuses at once, joined by commas: '6,8' finds the orders with
    // status 6 and those with status 8.
    const { status: steps } = query as { status: string }
    const found = orders.filter(({ status = '' }) => steps.split(',').includes(status))
    return new ApiResponse('90', { data: { orders_info_list: found } })
  })
/**
 * The statuses of each request so far, in the order of the calls.
 */
const askedSteps = () => vi.mocked(ApiClient.get).mock.calls.map(([, query]) => (query as { status: string }).status)

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * The chips are the buttons whose names begin with a digit. The first number is the total, the
 * others belong to the steps: statuses 6, 6, 8 and 12 give 4, 2, 1, 0, 1.
 */
const expectCounts = (...numbers: number[]) =>
  vi.waitFor(() => {
    const chips = page.getByRole('button', { name: /^\d/ })
    expect(chips.elements().map((chip) => Number.parseInt(chip.textContent ?? '', 10))).toEqual(numbers)
  })
/**
 * The nicknames in the order of the rows, taken from the first button of each row.
 */
const names = () =>
  page
    .getByRole('article')
    .elements()
    .map((row) => row.querySelector('button')?.getAttribute('aria-label'))

// The tests count requests, so the calls and answers of the previous test have to go.
beforeEach(() => {
  vi.mocked(ApiClient.get).mockReset()
  // The same user as the `camerist_id` of the orders above.
  vi.mocked(ApiClient.currentUsername).mockReturnValue(photographer)
  startTestPage()
})

it('delivers the tapped order though another one has moved into its row, and counts the orders that it shows', async () => {
  answer(order('小鱼', '6'), order('阿树', '6'), order('远山', '8'), order('米粒', '12'))
  await render(<RefinedAlbumManagePage />)
  await expectCounts(4, 2, 1, 0, 1)
  expect(page.getByRole('button', { pressed: true }).elements()).toHaveLength(0)
  await button(/^2 ?待发片$/).click()
  await vi.waitFor(() => expect(names()).toEqual(['小鱼', '阿树']))

  // Taps the second row, which is 阿树. The question stays open while the rows change beneath it.
  await page.getByRole('article').nth(1).getByRole('button', { name: '待发片' }).click()
  // First 新客 takes the place of 小鱼, then it leaves and 阿树 moves up to the first row. An action
  // that remembered the row number instead of the order would now miss.
  answer(order('新客', '6'), order('阿树', '6'), order('小鱼', '8'), order('远山', '8'))
  eventBus.fire(new OrderCardEvent('order of 小鱼', '8'))
  await vi.waitFor(() => expect(names()).toEqual(['新客', '阿树']))
  answer(order('阿树', '6'), order('小鱼', '8'), order('远山', '8'))
  eventBus.fire(new OrderCardEvent('order of 新客', '8'))
  await vi.waitFor(() => expect(names()).toEqual(['阿树']))
  // The first load asks for all steps. The chosen chip and the two events ask only for the status
  // on display.
  expect(askedSteps()).toEqual(['6,8,10,11,12', '6', '6', '6'])

  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  await page.getByText('已线下发片').click()
  // The list does not load again, but has to show the step all the same.
  vi.mocked(ApiClient.get).mockReturnValue(new Promise(() => {}))
  await button('确定').click()
  await vi.waitFor(() =>
    expect(ApiClient.post).toHaveBeenCalledExactlyOnceWith('/orders/other_send_photo/', { order_id: 'order of 阿树' }),
  )
  // The order of 小鱼 has moved on meanwhile, but the list of its new status has not been loaded yet.
  await expectCounts(4, 0, 1, 0, 2)
  await expect.element(page.getByText('暂无数据')).toBeVisible()
  // Loading this step brings in 小鱼, so its count rises from 1 to 2, and the steps add up to the
  // total of 4 again.
  answer(order('小鱼', '8'), order('远山', '8'), order('阿树', '12'), order('米粒', '12'))
  await button(/选片中$/).click()
  await expectCounts(4, 0, 2, 0, 2)
})

it('counts all steps once one is chosen after a failed first load, and keeps rows and counts when a later one fails', async () => {
  // Fails only the first request; the answer set below serves the next one.
  vi.mocked(ApiClient.get).mockResolvedValueOnce(new ApiResponse('0'))
  await render(<RefinedAlbumManagePage />)
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await expectCounts(0, 0, 0, 0, 0)
  answer(order('小鱼', '6'), order('远山', '8'))
  // One chip is chosen, yet the counts of the other steps must appear as well, because the failed
  // load has left them all at 0. The rows still show only the chosen step.
  await button(/选片中$/).click()
  await expectCounts(2, 1, 1, 0, 0)
  expect(names()).toEqual(['远山'])
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  // The same text can also stand on a button within a row, and the chip comes first on the page.
  await button(/待发片$/)
    .first()
    .click()
  await vi.waitFor(() => expect(ApiClient.get).toHaveBeenCalledTimes(3))
  await expectCounts(2, 1, 1, 0, 0)
  // This row was delivered by the earlier load of all steps, so it can be shown although its own
  // request failed.
  expect(names()).toEqual(['小鱼'])
})

it('keeps the elements of its rows during a reload, so that a tap is not lost', async () => {
  answer(order('小鱼', '12'))
  await render(<RefinedAlbumManagePage />)
  const row = page.getByRole('article')
  await expect.element(row).toBeVisible()
  // Keeps the DOM element itself. If the reload replaced the row by an equal one, this element
  // would no longer be connected.
  const before = row.element()
  // Something was done on another phone.
  answer(order('小鱼', '12'), order('远山', '8'))
  // Returning to the foreground starts the reload. The new counts prove that its answer has
  // arrived before the element is checked.
  appLifecycle.next('resumed')
  await expectCounts(2, 0, 1, 0, 1)
  expect(before.isConnected).toBe(true)
})

/*
 * Feeds the customer's plan tab with stubbed order lists and with events on the bus, and checks
 * what it shows. The tab gets its orders from `ApiClient.get`, so each test sets the next answer
 * before it renders, taps or fires. The cases cover the choice of orders, failed and empty loads,
 * and the marks for news.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { eventBus, OrderCardEvent, OrderChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { CustomerPlanTab } from './CustomerPlanTab'
import { watchOrderDots } from './orderDots'

vi.mock('@/net/ApiClient', { spy: true })

const failed = new ApiResponse('0')
/**
 * Ids are the positions in the list. The two titles tell where an order appears: "第5步" as the step
 * under way, "影集13" as an album.
 */
const orders = (...orders: [status: string, upload_img_type?: string][]) => {
  const orders_info_list = orders.map(([status, upload_img_type], index) => ({
    order_id: String(index),
    status,
    upload_img_type,
    title: `第${status}步`,
    package_title: `影集${status}`,
  }))
  return new ApiResponse('90', { data: { orders_info_list } })
}
const answer = (response: ApiResponse) => vi.mocked(ApiClient.get).mockResolvedValue(response)
const text = (words: string | RegExp) => page.getByText(words)

beforeEach(() => {
  vi.mocked(ApiClient.get).mockClear()
  startTestPage()
})

it('shows the first order under way, and only albums that were delivered in the app', async () => {
  // Status 5 stands before 3, so 5 is the step shown. Status 14 has an `upload_img_type` of "1",
  // which keeps its album out.
  answer(orders(['13'], ['14', '1'], ['5'], ['3']))
  await render(<CustomerPlanTab />)
  await expect.element(text('第5步')).toBeVisible()
  await expect.element(text('影集13')).toBeVisible()
  expect(text(/第3步|影集14/).elements()).toEqual([])

  // A step shows at once, though the orders are still on their way.
  vi.mocked(ApiClient.get).mockReturnValue(new Promise(() => {}))
  // Id "2" is the third order above, the one with status 5. As `get` never settles now, the new
  // label can only come from the event.
  eventBus.fire(new OrderChangedEvent('2', '6', '5'))
  await expect.element(text('待发片')).toBeVisible()
})

it('does not show a failed load as an empty list, and keeps the orders when a later load fails', async () => {
  answer(failed)
  await render(<CustomerPlanTab />)
  await expect.element(text('重新加载~')).toBeVisible()
  expect(text('您还没有').elements()).toEqual([])
  answer(orders())
  await text('重新加载~').click()
  await expect.element(text('您还没有摄影计划')).toBeVisible()

  // Fires ten events in a row and expects a single new load, counted from the calls made before.
  const news = async (response: ApiResponse) => {
    const calls = vi.mocked(ApiClient.get).mock.calls.length
    answer(response)
    for (let card = 0; card < 10; card++) eventBus.fire(new OrderCardEvent('0', '5'))
    await expect.poll(() => vi.mocked(ApiClient.get).mock.calls.length).toBe(calls + 1)
  }
  await news(orders(['5']))
  await expect.element(text('第5步')).toBeVisible()
  await news(failed)
  await expect.element(text('第5步')).toBeVisible()
})

it('marks the sections that have news, until the user opens them', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  answer(orders(['16'], ['13'], ['5']))
  const watch = watchOrderDots()
  // The watcher lives outside the component, so unmounting does not end it; without this it would
  // hear the events of later tests, even after a failure here.
  onTestFinished(() => watch.unsubscribe())
  await render(<CustomerPlanTab />)
  const albums = page.getByRole('button', { name: /精修影集/ })
  await expect.element(albums).toBeVisible()
  await expect.element(albums.getByLabelText('有新消息')).toBeVisible()
  expect(page.getByLabelText('有新消息').elements()).toHaveLength(2)
  await albums.click()
  // Opening the albums clears their own mark only; the other section keeps its one.
  expect(page.getByLabelText('有新消息').elements()).toHaveLength(1)
  expect(navigator.pages.at(-1)?.name).toBe(RouteTable.videoStoryPage)
})

/*
 * Runs the series page inside a real page stack and navigator, with only the answers of the server
 * replaced. Each test sets entries of `answers`, opens the page through `openSeries`, taps buttons
 * by their visible names, and then reads the top page of the navigator to see where the tap led.
 * The setup starts as a guest with a series that loads, so a test states just what differs from
 * that.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { BookingSource } from '@/agreed/BookingSource'
import { OrderStatus } from '@/agreed/OrderStatus'
import { eventBus, OrderCardEvent, OrderChangedEvent } from '@/core/eventBus'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { openSeries, recommendedBy } from './openSeries'
import { SeriesDetailPage } from './SeriesDetailPage'

// With `spy` the module keeps its real code, so `ApiResponse` works as usual while `ApiClient.get`
// can be given another implementation.
vi.mock('@/net/ApiClient', { spy: true })

/** Without its id, which not every server repeats. */
const series: SeriesPageRecord = {
  ...{ camerist_id: '201', title: '西湖写真', is_online: '0', place_lal: 'nowhere', place_name: '断桥' },
  packages: [{ num: 1, package_title: '轻写真', basic_price: '599', shoot_hour: '', shoot_day: '1' }],
  ...{ text: '', server_limit: ['8001'], desc: '自然光' },
}

/**
 * Answers by path, looked up at each request. A test can therefore change one between two loads of
 * the same page. A path without an entry gets a successful answer with an empty list.
 */
let answers: Record<string, ApiResponse>

/** Opens pages without an animation. All but the series page are empty. */
const generate = ({ name, arguments: args }: RouteArgs) => ({
  page: name === RouteTable.seriesDetailPage && <SeriesDetailPage {...(args as { goodDetailType: 'Order' })} />,
  transition: PageRouteType.fade,
  duration: 0,
})

// The navigator must have its first page before `PageStack` is rendered. User and answers are set
// anew here because the tests change them.
beforeEach(async () => {
  AppGlobals.currentUser = undefined
  answers = { '/works/series/': new ApiResponse('90', { data: series }) }
  vi.mocked(ApiClient.get).mockImplementation(async (path) => answers[path] ?? new ApiResponse('90', { data: [] }))
  navigator.start(generate, RouteTable.mainTabPage)
  await render(<PageStack />)
})

const button = (name: string | RegExp) => page.getByRole('button', { name })
/**
 * A function, not a value, as the top page changes during a test.
 */
const top = () => navigator.pages.at(-1)

it('closes the page of a deleted series, and tells why', async () => {
  // The answer has a code but no data, so the page has nothing to show except the reason. The tap
  // on that message is what closes it.
  answers['/works/series/'] = new ApiResponse(Answer.seriesDeleted)
  openSeries('s1')
  await page.getByText(/此摄影服务已删除/).click()
  expect(top()?.name).toBe(RouteTable.mainTabPage)
})

it('lets a guest retry after a failed load, and opens the login for booking', async () => {
  answers['/works/series/'] = new ApiResponse('0')
  openSeries('s1')
  const retry = button('加载失败')
  await expect.element(retry).toBeVisible()
  // Replaced before the tap, so the second request succeeds where the first failed.
  answers['/works/series/'] = new ApiResponse('90', { data: series })
  await retry.click()
  // The button is also the sign that the retry worked: its price, 599 in the record and 599.00
  // here, comes from the loaded package.
  await button('599.00元 立刻预订').click()
  expect(top()?.name).toBe(RouteTable.loginMobilePage)
})

it('opens again after the login, with the recommendation of the link that the guest had followed', async () => {
  const link = recommendedBy('302')
  openSeries('s1', link)
  await button('599.00元 立刻预订').click()
  // Kept before the pages are popped, because the login page and its arguments leave the stack
  // with them.
  const login = top()?.arguments as { comeBack: () => unknown }
  // The condition never holds, so popping does not stop at the series page. `comeBack` then has to
  // open it anew from what it remembers.
  navigator.popUntil(() => false)
  login.comeBack()
  expect(top()).toMatchObject({ name: RouteTable.seriesDetailPage, arguments: { spu_id: 's1', ...link } })
})

// Follows one page through three states of the discount: it applies, is used up, and comes back.
// The banner text and the arguments for booking are checked against the same source.
it('books with the promotion that it shows, and shows the first-order discount only while it applies', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  answers['/activity/a4_is_first_order/'] = new ApiResponse('90', { data: '1' })
  openSeries('s1', { share_user: '302' })
  await expect.element(page.getByText(/首单九折/)).toBeVisible()
  await button('599.00元 立刻预订').click()
  // Here the discount decides the type of the promotion, while the recommending user is still
  // passed along.
  const promotion = { activity_type: BookingSource.firstOrder, share_user: '302' }
  const booking = { spu_id: 's1', ...promotion, packagesList: series.packages }
  expect(top()).toMatchObject({ name: RouteTable.choosePackagePage, arguments: booking })
  // Changed while the page for choosing a package covers the series. The event alone must not be
  // expected to update the banner yet; the return below does.
  answers['/activity/a4_is_first_order/'] = new ApiResponse('90', { data: '0' })
  eventBus.fire(new OrderChangedEvent())
  // A covered page does not load: it does so when the user comes back.
  navigator.pop()
  await expect.element(page.getByText(/首单九折/)).not.toBeInTheDocument()
  // The photographer has turned the order down.
  answers['/activity/a4_is_first_order/'] = new ApiResponse('90', { data: '1' })
  // Another class of event than before, fired while the page is in view, so the reload follows
  // without any navigation.
  eventBus.fire(new OrderCardEvent('o1', OrderStatus.paidBack))
  await expect.element(page.getByText(/首单九折/)).toBeInTheDocument()
})

it('claims the first-order discount if nobody could tell whether the user has a right to it', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  // Stands for a request that got no reply, as distinct from the '0' that denies the discount.
  answers['/activity/a4_is_first_order/'] = ApiResponse.unanswered()
  openSeries('s1')
  await button('599.00元 立刻预订').click()
  // Polls, as the next page may open some time after the tap rather than within it.
  await expect.poll(() => top()?.arguments).toMatchObject({ activity_type: BookingSource.firstOrder })
})

// The user name '201' equals the `camerist_id` of the series, which turns the booking button into
// the edit button. Both users get the same message and stay on the page.
it.each([
  { who: 'a customer', username: '301', name: '599.00元 立刻预订', text: '请先上架该摄影服务再进行编辑' },
  { who: 'the photographer', username: '201', name: '编辑摄影服务详情', text: '请先上架该摄影服务再进行编辑' },
])('tells $who that the series is off sale', async ({ username, name, text }) => {
  AppGlobals.currentUser = UserProfile.of({ username })
  // The shared record has '0' here; '1' is what marks the series as off sale.
  answers['/works/series/'] = new ApiResponse('90', { data: { ...series, is_online: '1' } })
  openSeries('s1')
  await button(name).click()
  await expect.element(page.getByText(text)).toBeVisible()
  expect(top()?.name).toBe(RouteTable.seriesDetailPage)
})

// The record has an empty `text` and a single served group, so the travel hint and the groups are
// left out. An empty `shoot_hour` beside a `shoot_day` of '1' gives the duration in days alone.
it('leaves out sections without content', async () => {
  openSeries('s1')
  await expect.element(page.getByText('断桥')).toBeInTheDocument()
  await expect.element(page.getByText('1天')).toBeInTheDocument()
  for (const missing of ['服务人群', '交通提示']) expect(page.getByText(missing).elements()).toEqual([])
  // Without coordinates the place cannot be opened.
  expect(button(/断桥/).elements()).toEqual([])
})

it('shows the texts of its options also if they load after the series', async () => {
  // Three groups, because the section does not appear with fewer.
  answers['/works/series/'] = new ApiResponse('90', {
    data: { ...series, scene: '3002', server_limit: ['1', '2', '3'] },
  })
  openSeries('s1')
  // Waits until the series is shown before the settings arrive; otherwise the test would not cover
  // the late update.
  await expect.element(page.getByText('断桥')).toBeInTheDocument()
  const settings = {
    category: { name: '摄影类目', data: {} },
    scene: { name: '拍摄场景', data: { 3002: '户外自然' } },
    server_limit: { name: '服务人群', data: { 1: '孕妇', 2: '儿童', 3: '长辈' } },
  }
  answers['/works/series_settings/'] = new ApiResponse('90', { data: settings })
  // Loads the names into the cache without touching the page, so the texts appear only if the page
  // follows changes of the cache.
  await SeriesSettingsCache.refresh()
  for (const text of ['户外自然', '长辈']) await expect.element(page.getByText(text)).toBeInTheDocument()
})

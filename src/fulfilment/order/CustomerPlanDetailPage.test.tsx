/*
 * Drives the order page in a browser while the calls to `ApiClient` are stubbed. `open` decides
 * who is signed in, what the server answers and which order is pushed; the tests then tap, fire
 * events or change the answer. The variable `status` plays the server's state: the default answer
 * reads it at each call, so a test sets it before the page asks again. `generate` renders only the
 * order page and the cancel page. Other routes stay empty, which is enough to check where the
 * navigator went.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { CancelPlanPage } from '@/fulfilment/plans/CancelPlanPage'
import { AppGlobals } from '@/models/AppGlobals'
import { OrderDetail } from '@/models/OrderDetail'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { CustomerPlanDetailPage } from './CustomerPlanDetailPage'

// With `spy` the module keeps its real code, so `ApiResponse` works as usual, and single methods
// of `ApiClient` can be stubbed below.
vi.mock('@/net/ApiClient', { spy: true })

const { customerPlanDetailPage, customerCancelPlanPage, homeShareChaterSelectPage, mainTabPage } = RouteTable
const fish = { username: '301', nickname: '小鱼', photo_url: 'fish.jpg' }
const deer = { username: '201', nickname: '林见鹿', photo_url: 'deer.jpg' }

const reason = { text: '自己行程变更', code: '1' }

const generate = ({ name, arguments: args }: RouteArgs) => ({
  page:
    name === customerPlanDetailPage ? (
      <CustomerPlanDetailPage {...(args as { order: OrderDetail })} />
    ) : name === customerCancelPlanPage ? (
      <CancelPlanPage {...(args as { order: OrderDetail })} reason={reason} />
    ) : null,
  transition: PageRouteType.fade,
  duration: 0,
})

let status: string

/** Opens the order for the side `me`: the record has the other side's name and avatar. */
async function open(me: typeof fish, first: string, answer?: () => Promise<ApiResponse>) {
  status = first
  // `me` is compared by identity: pass `fish` or `deer` themselves, not a copy. For `fish`, the
  // record carries the name and avatar of `deer`, and the other way round.
  const { nickname, photo_url: photo } = me === fish ? deer : fish
  const order = { order_id: '1', consumer_id: '301', camerist_id: '201', nickname, photo, package_title: '双人半日' }
  vi.mocked(ApiClient.currentUsername).mockReturnValue(me.username)
  const now = async () => new ApiResponse('90', { data: { ...order, status } })
  vi.mocked(ApiClient.get).mockImplementation(answer ?? now)
  AppGlobals.currentUser = UserProfile.of(me)
  navigator.push(customerPlanDetailPage, { order: OrderDetail.fromJson({ ...order, status }) })
}

const button = (name: string) => page.getByRole('button', { name, exact: true })
const top = () => navigator.pages.at(-1)

beforeEach(async () => {
  // Calls left over from an earlier test would spoil the checks for exactly one call.
  vi.mocked(ApiClient.get).mockClear()
  vi.mocked(ApiClient.post).mockReset()
  navigator.start(generate, mainTabPage)
  await render(<PageStack />)
})

it('shows the given order before the server answers, and asks it once', async () => {
  // This answer never arrives, so whatever is visible stems from the order that was pushed.
  await open(fish, '5', () => new Promise<never>(() => {}))
  await expect.element(button('取消订单')).toBeVisible()
  expect(ApiClient.get).toHaveBeenCalledOnce()
})

it('follows the order, also without an event', async () => {
  // Only intervals are faked: the test can jump a minute ahead, while time-outs run on as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  try {
    await open(fish, '3')
    await expect.element(page.getByText('待确认')).toBeVisible()
    status = '5'
    eventBus.fire(new OrderCardEvent('1', '5'))
    await expect.element(button('取消订单')).toBeVisible()
    // The shoot has ended: only the photographer's phone gets an event.
    status = '6'
    // Nothing is fired here, so the new status has to come from an interval that is due within
    // this minute.
    vi.advanceTimersByTime(60_000)
    await expect.element(page.getByText('待发片')).toBeVisible()
    await expect.element(button('取消订单')).not.toBeInTheDocument()
  } finally {
    vi.useRealTimers()
  }
})

it.each([[[mainTabPage]], [[mainTabPage, customerPlanDetailPage]]])(
  'replaces a page whose step is over, and opens only once: above %j',
  async (below) => {
    await open(fish, '5')
    // Read before the pop below, after which the main page is on top and has no order.
    const order = top()?.arguments.order as OrderDetail
    // With one entry in `below`, the order page goes first and the cancel page stands right on the
    // main page. With two, it stands on the order page. Either way the stack has to end with a
    // single order page.
    if (below.length === 1) navigator.pop()
    navigator.push(customerCancelPlanPage, { order, reason })
    await expect.element(button('确定取消')).toBeVisible()
    status = '6'
    eventBus.fire(new OrderCardEvent('1', '6'))
    await expect.poll(() => navigator.pages.map(({ name }) => name)).toEqual([mainTabPage, customerPlanDetailPage])
    await expect.element(page.getByText('待发片')).toBeVisible()
  },
)

it('closes when the server has accepted a step', async () => {
  await open(deer, '3')
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  await button('接单').click()
  await vi.waitFor(() => expect(top()?.name).toBe(mainTabPage))
  // The step sends the status that it leads to, 5, not the 3 that the order still has.
  expect(ApiClient.post).toHaveBeenCalledExactlyOnceWith('/orders/camerist_receive_order/', {
    order_id: '1',
    status: '5',
  })
})

it('closes an order whose payment deadline has passed, and does not ask for the payment', async () => {
  await open(fish, '1')
  // The order made by `open` has no price, hence the `--` in the label.
  await button('支付 ￥--元').click()
  await expect.element(page.getByText('订单已超时')).toBeVisible()
  expect(top()?.name).toBe(mainTabPage)
})

it('tells why a step was refused, and shows the new status of the order', async () => {
  await open(deer, '3')
  // The refusal changes `status` as well, so 已取消 can only appear if the page asks again
  // afterwards.
  vi.mocked(ApiClient.post).mockImplementation(async () => {
    status = '20'
    return new ApiResponse(Answer.notAllowed, { errmsg: '当前状态不可操作' })
  })
  await button('接单').click()
  await expect.element(page.getByText('当前状态不可操作')).toBeVisible()
  await expect.element(page.getByText('已取消')).toBeVisible()
  // `elements()` looks once, without waiting. That is enough here, because the new status is
  // already on the screen.
  expect(button('接单').elements()).toEqual([])
})

it.each([
  ['customer', fish],
  ['photographer', deer],
])('shares the series under the name of its photographer, as %s', async (_, me) => {
  // For `deer`, the order's own nickname and photo are those of the customer, so the
  // photographer's have to come from the signed-in user.
  await open(me, '5')
  await expect.element(page.getByText('摄影师：林见鹿')).toBeInTheDocument()
  await button('分享').click()
  await button('站内好友').click()
  expect(top()).toMatchObject({
    name: homeShareChaterSelectPage,
    arguments: { sharedata: { username: '201', nickname: '林见鹿', photo: 'deer.jpg', title: '双人半日' } },
  })
})

it('sends the refund rule that the customer has read, and marks the new one when the server refuses', async () => {
  const [half, fifth] = ['50% 15 days ahead', '20% 7 days ahead']
  let refund_rules = { [reason.code]: half }
  // The answer reads the variable `refund_rules` at each call, so the assignment further down
  // changes what the server says.
  await open(fish, '5', async () => new ApiResponse('90', { data: { order_id: '1', status: '5', refund_rules } }))
  navigator.push(customerCancelPlanPage, {
    order: OrderDetail.of({ order_id: '1', status: '5', refund_rules }),
    reason,
  })
  const due = () => document.querySelector('[data-due]')?.textContent
  await expect.poll(due).toContain('提前15天取消可获得50%退款')
  refund_rules = { [reason.code]: fifth }
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse(Answer.outdated, {}, '退款规则已变更，请重新确认'))
  await button('确定取消').click()
  await expect.poll(due).toContain('提前7天取消可获得20%退款')
  // The step must carry the rule that was on the screen at the tap, 50%, although the server
  // already had the 20% one.
  expect(vi.mocked(ApiClient.post).mock.lastCall?.[1]).toMatchObject({ refund_rule: half })
  expect(top()?.name).toBe(customerCancelPlanPage)
})

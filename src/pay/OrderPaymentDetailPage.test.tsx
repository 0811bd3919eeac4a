/*
 * Tests the payment of an order from its page to the success or failure page, in a real browser
 * with a real page stack. Only the server and the cashier are replaced: requests are answered from
 * `answers`, by path, and `outside.showCashier` returns a chosen result. Tests change `answers`
 * while pages are open and then fire an event or let time pass, because an open page sees the new
 * state only when it loads again.
 */
import { type ComponentType, createElement } from 'react'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { formatChineseDate } from '@/core/DateUtil'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { badges, MainTab, setBadge } from '@/models/mainTabs'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { outside } from '@/platform/outside'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { OrderPaymentDetailPage } from './OrderPaymentDetailPage'
import { PaymentFailedPage, PaymentSuccessPage } from './PaymentSuccessPage'

// With `spy`, the module keeps its real code, so ApiResponse still works, while `get` and `post`
// can be given other implementations.
vi.mock('@/net/ApiClient', { spy: true })

const { mainTabPage, seriesDetailPage, orderPaymentDetail, paymentSuccess, paymentFailure } = RouteTable
/**
 * The discount is 199 − 179.1 = 19.9, which the page shows as -￥19.90. Status 1 is the one that
 * offers the payment.
 */
const order = { order_id: '1', status: '1', basic_price: '199', total_price: '179.1', activity_type: '4' }
const refusal = (ret: string, errmsg = '') => new ApiResponse(ret, { errmsg }, '操作失败')

/**
 * Filled anew before each test, so a change made by one test does not reach the next.
 */
let answers: Record<string, ApiResponse>

// biome-ignore lint/suspicious/noExplicitAny: each page has arguments of its own
const pages: Record<string, ComponentType<any>> = {
  [orderPaymentDetail]: OrderPaymentDetailPage,
  [paymentSuccess]: PaymentSuccessPage,
  [paymentFailure]: PaymentFailedPage,
}

/**
 * A route without an entry in `pages` draws nothing but still lies on the stack under its name,
 * which is enough for `top`. The duration of 0 spares the tests a wait for the transition.
 */
const generate = ({ name, arguments: args }: RouteArgs) => ({
  page: pages[name] && createElement(pages[name], args),
  transition: PageRouteType.fade,
  duration: 0,
})

const button = (name: string | RegExp) => page.getByRole('button', { name })
const top = () => navigator.pages.at(-1)?.name
/**
 * Changes only what the server will answer from now on. The open page keeps its order until it
 * asks again.
 */
const step = (status: string) => {
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, status } })
}

beforeEach(async () => {
  // The order is made now and kept for 86400 seconds, so the time for its payment has not run out
  // when a test pays.
  const create_time = formatChineseDate(new Date())
  const data = { ...order, create_time, order_expires_time: '86400' }
  answers = {
    '/orders/order_inform/': new ApiResponse('90', { data }),
    '/pay/payment/': new ApiResponse('90', { data: 'signed' }),
  }
  // Looks the path up at each request, so a test can replace an answer midway. A path without an
  // entry is refused.
  const answer = async (path: string) => answers[path] ?? refusal('0')
  vi.mocked(ApiClient.get).mockImplementation(answer)
  vi.mocked(ApiClient.post).mockImplementation(answer)
  navigator.start(generate, mainTabPage)
  await render(<PageStack />)
  // The series page lies below the order page and is its `home`, so leaving the payment must end
  // there and not on the main tab.
  navigator.push(seriesDetailPage, { goodDetailType: 'Order' })
  navigator.push(orderPaymentDetail, { order_id: '1', home: RouteTable.seriesDetailPage })
})

/** `status`: of the order after the visit to the cashier. */
async function pay(cashier: string | undefined, status = '1') {
  // The status changes while the cashier is open, so requests made after its return already get
  // the new one. Without a `cashier` code it resolves to undefined, as if nothing was reported.
  outside.showCashier = vi.fn(async () => {
    step(status)
    return cashier && { resultStatus: cashier }
  })
  // The first button opens the sheet and the second confirms it. Its label has the amount as the
  // server sent it, 179.1 and not 179.10, so this helper fits only orders with that total.
  await button('现在支付').click()
  await button('支付￥179.1').click()
}

it('shows the sum to pay, and which order has the discount if this one has none', async () => {
  const total = () => page.getByText('实付金额：').element().parentElement
  await expect.element(button('现在支付')).toBeVisible()
  // A string matches a part of the text, so ¥179.10 passes too.
  expect(total()).toHaveTextContent('实付金额：¥179.1')
  const data = { ...order, total_price: '199', activity_type: '1', discount_holder: '林见鹿' }
  answers['/orders/order_inform/'] = new ApiResponse('90', { data })
  // The 5 only has to differ from the shown status 1 to make the page load again. What it then
  // shows comes from the answer, whose status is still 1.
  eventBus.fire(new OrderCardEvent('1', '5'))
  await expect.element(page.getByText('首单九折已用于您在「林见鹿」的待付款订单')).toBeVisible()
  expect(total()).toHaveTextContent('实付金额：¥199')
})

// Each row pairs the cashier's code with the order's status afterwards. A booked order ends in
// success even after 5000, and a cancelled one stays on its page even after 9000. Code 1 is not
// among the known words, so it becomes the general failure.
it.each<[name: string, cashier: string | undefined, status: string, end: string, text: string]>([
  ['paid, though the server does not know yet', '9000', '1', paymentSuccess, ''],
  ['paid, and did not return from the cashier', undefined, '3', paymentSuccess, ''],
  ['paid before', '5000', '5', paymentSuccess, ''],
  ['paid for an order that was cancelled meanwhile', '9000', '20', orderPaymentDetail, '订单已取消，款项将原路退回'],
  [
    'not confirmed yet, and the order was cancelled',
    '8000',
    '20',
    orderPaymentDetail,
    '订单已取消，如已扣款将原路退回',
  ],
  ['cancelled', undefined, '1', paymentFailure, '支付取消'],
  ['no money', '4000', '1', paymentFailure, '支付失败'],
  ['no network', '6002', '1', paymentFailure, '无网络'],
  ['not confirmed yet', '8000', '1', paymentFailure, '等待支付'],
  ['an unknown result', '1', '1', paymentFailure, '支付失败'],
])('ends on the right page: %s', async (_name, cashier, status, end, text) => {
  // Some servers accept it for any order.
  answers['/orders/pay_order/'] = new ApiResponse('90')
  await pay(cashier, status)
  // `pay` returns right after the click on the sheet, while the payment is still running, so the
  // page on top has to be polled.
  await expect.poll(top).toBe(end)
  if (text) await expect.element(page.getByText(text).first()).toBeVisible()
  if (end === paymentSuccess) expect(navigator.pages.at(-1)?.arguments).toHaveProperty('order.total_price', '179.1')
})

it.each([
  ['支付时间已过', refusal(Answer.notAllowed, '支付时间已过')],
  ['正在确认支付结果', refusal(Answer.outdated, '正在确认支付结果')],
])('does not open the cashier if the order cannot be paid now, and tells why: %s', async (text, answer) => {
  // The cashier would report 9000 if it were opened, so success can be missing only because the
  // refusal came first.
  answers['/pay/payment/'] = answer
  await expect.element(page.getByText('-￥19.90')).toBeVisible()
  await pay('9000')
  await expect.element(page.getByText(text)).toBeVisible()
  // Checked after the message is visible: by then the attempt has been refused, and the cashier
  // can no longer be opened by it.
  expect(outside.showCashier).not.toHaveBeenCalled()
})

// A refund of 0 is not above zero, so the second row expects no refund text.
it.each([
  ['179.1', '已取消已退款¥179.10'],
  ['0', '已取消'],
])('tells how much of the money for a cancelled order went back: %s', async (refund_price, text) => {
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, status: '20', refund_price } })
  eventBus.fire(new OrderCardEvent('1', '20'))
  // The pattern is anchored at both ends, because 已取消 alone would also be found in the text with
  // the refund.
  await expect.element(page.getByText('已取消')).toHaveTextContent(new RegExp(`^${text}$`))
})

it('offers the payment even if the server sends no status', async () => {
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, status: undefined } })
  // A second page, for order 2, has to make its first load from the new answer, so the missing
  // status is replaced before anything is shown.
  navigator.push(orderPaymentDetail, { order_id: '2', home: RouteTable.seriesDetailPage })
  await pay('9000')
  await expect.poll(top).toBe(paymentSuccess)
})

// The limit is 86400 seconds: 3600 lies below it and gives the text about the shoot, 90000 gives
// the 24 hours.
it.each([
  ['3600', /保留至拍摄开始/],
  ['90000', /保留24小时/],
])('tells after a failure how long an order of %s seconds is kept', async (order_expires_time, text) => {
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, order_expires_time } })
  // The failure page gets the order as this new page has loaded it. The answer that `step` sets
  // later has no `order_expires_time` and does not matter here.
  navigator.push(orderPaymentDetail, { order_id: '2', home: RouteTable.seriesDetailPage })
  await pay('4000')
  await expect.element(page.getByText(text)).toBeVisible()
})

it('does not open the cashier when the server sends nothing to pay', async () => {
  // An answer that succeeds but has no data leaves no order string to hand to the cashier.
  answers['/pay/payment/'] = new ApiResponse('90')
  await pay('9000')
  await expect.poll(top).toBe(paymentFailure)
  expect(outside.showCashier).not.toHaveBeenCalled()
})

// 返回 pops down to `home`, while 重新支付 pops just the failure page, which uncovers the order page.
it.each([
  ['返回', seriesDetailPage],
  ['重新支付', orderPaymentDetail],
])('leads on from a failure: %s', async (name, next) => {
  await pay('4000')
  await button(name).click()
  expect(top()).toBe(next)
})

// Without an order id, an event counts for every order, and its empty status makes the failure
// page ask the server.
it.each([
  ['the payment has arrived after all', '5', '1', paymentSuccess],
  ['the order has expired', '20', '1', orderPaymentDetail],
  ['the order has expired while the chat socket was disconnected', '20', undefined, orderPaymentDetail],
])('leaves a failure by itself when %s', async (_name, status, told, next) => {
  await pay('4000')
  await expect.poll(top).toBe(paymentFailure)
  // Neither event may close the page: the first is for another order, the second says that this
  // one still waits for its payment. Both are decided without a request, so `top` can be checked
  // at once.
  eventBus.fire(new OrderCardEvent('2', status))
  eventBus.fire(new OrderCardEvent('1', '1'))
  expect(top()).toBe(paymentFailure)
  // Must come before the event, because the page may ask the server as soon as the event arrives.
  step(status)
  eventBus.fire(new OrderCardEvent(told, told ? status : ''))
  await expect.poll(top).toBe(next)
})

it.each([
  ['the payment has arrived after all', '5', '支付成功'],
  ['the order has expired', '20', '已取消'],
])('leaves a failure without an event, once no other page lies above it: %s', async (_name, status, text) => {
  // Only the timeouts are faked, before the failure page opens and starts its repeated requests.
  // The clock behind `Date` keeps running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await pay('4000')
  await expect.poll(top).toBe(paymentFailure)
  navigator.push(mainTabPage)
  step(status)
  await vi.advanceTimersByTimeAsync(5000)
  // The failure page has learned the new status by now, but a pop would close the page above it,
  // so it waits until it is on top again.
  expect(top()).toBe(mainTabPage)
  navigator.pop()
  await vi.advanceTimersByTimeAsync(5000)
  await expect.element(page.getByText(text).first()).toBeVisible()
})

it('marks the main tab with the paid order', async () => {
  // The badges are shared by all tests, and earlier payments may have raised this one.
  setBadge(MainTab.orders, 0)
  await pay('9000')
  await expect.poll(top).toBe(paymentSuccess)
  expect(badges.value[MainTab.orders]).toBe(1)
})

it('offers no second payment while one is being confirmed, and goes on when it has arrived', async () => {
  await pay('8000')
  // Replaces the answer that `pay` has set, so the order page finds the payment in confirmation
  // when it loads again after the failure page closes.
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, is_confirming: '1' } })
  await button('重新支付').click()
  await expect.element(page.getByText('请勿重复付款')).toBeVisible()
  expect(button('现在支付').elements()).toEqual([])
  step('3')
  // The page still remembers the attempt, so a booked status now leads on to success.
  eventBus.fire(new OrderCardEvent('1', '3'))
  await expect.poll(top).toBe(paymentSuccess)
})

it('offers the payment again once the server knows that none was made, though it answers slowly', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  answers['/orders/order_inform/'] = new ApiResponse('90', { data: { ...order, is_confirming: '1' } })
  // An empty status differs from the shown one, which makes the page load the order that is being
  // confirmed.
  eventBus.fire(new OrderCardEvent('1', ''))
  await expect.element(page.getByText('请勿重复付款')).toBeVisible()
  let answer = (_: ApiResponse) => {}
  // From here on each request stays open until its `resolve` is called, and `answer` holds that of
  // the latest one.
  vi.mocked(ApiClient.get).mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  await vi.advanceTimersByTimeAsync(5000)
  // Kept because a later request overwrites `answer`. The late reply to this earlier one must
  // still count, or a slow server would never bring the button back.
  const answerFirst = answer
  await vi.advanceTimersByTimeAsync(5000)
  answerFirst(new ApiResponse('90', { data: order }))
  await expect.element(button('现在支付')).toBeVisible()
})

// Nobody has tried to pay on this page, so the booked status is only shown and does not open the
// success page.
it('does not offer the payment of an order that another phone has paid', async () => {
  await expect.element(button('现在支付')).toBeVisible()
  step('5')
  eventBus.fire(new OrderCardEvent('1', '5'))
  await expect.element(page.getByText('待拍摄')).toBeVisible()
  expect(button('现在支付').elements()).toEqual([])
  expect(top()).toBe(orderPaymentDetail)
})

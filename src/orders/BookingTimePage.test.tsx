/*
 * Renders the whole booking page in a browser and drives it as a customer would, by the names of
 * buttons and the texts of toasts. The server's answers are stubbed and the date is held at
 * `today`, while the rules for days, hours and prices run for real. The tests then look at the
 * texts shown, the fields of the last `post` and the navigator's stack of pages. Each test starts
 * from the same `request` and changes only the fields it is about.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { BookingSource } from '@/agreed/BookingSource'
import { DateUtil } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { BookingTimePage } from './BookingTimePage'
import { dayAfter } from './bookingRequest'

vi.mock('@/net/ApiClient', { spy: true })

const today = '2027-06-10'
/** The first day that can be booked. */
const soon = dayAfter(today, 2)
/**
 * `Number` drops the leading zero: "2027-06-12" gives 6 and 12, as the labels of the calendar have
 * them.
 */
const [, month, date] = soon.split('-').map(Number)

/**
 * The two packages cover both kinds of length. Package 1 takes 4 hours, so a start at 09:00 ends
 * at 13:00 the same day; package 3 takes 2 days and ends with the working hours, at 18:00 of the
 * next day. The first bookable day costs 120%.
 */
const request = {
  packagesList: [
    { num: 1, package_title: '双人半日', basic_price: '399.5', shoot_hour: '4', shoot_day: '' },
    { num: 3, package_title: '四季漫游', basic_price: '1000', shoot_hour: '', shoot_day: '2' },
  ],
  ...{ spu_id: 's1', camerist_id: '201', share_user: '302' },
  ...{ schedule_range: `${today},${dayAfter(today, 90)}`, bookable: '9002', work_hours: '09:00,18:00' },
  price_float_days: { [soon]: '120' },
  activity_type: BookingSource.friendsLink,
}

const button = (name: string) => page.getByRole('button', { name, exact: true })
const toast = (text: string) => expect.element(page.getByRole('alert')).toHaveTextContent(text)
const chooseDay = () => button(`${month}月${date}日`).click()
const chooseStart = async () => {
  await button('开始时间').click()
  await button('确定').click()
}
/**
 * The reset also drops the calls of earlier tests, which would otherwise count in
 * `toHaveBeenCalledExactlyOnceWith`.
 */
const answer = (response: ApiResponse) => vi.mocked(ApiClient.post).mockReset().mockResolvedValue(response)

// Only `Date` is faked, because rendering and polling need timers that run. The pushed page gives
// the navigator something to close: tests tell by the top of the stack whether the customer is
// still on it.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: DateUtil.parse(today) })
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  startTestPage()
  navigator.push(RouteTable.choosePackagePage, request)
})
afterEach(() => void vi.useRealTimers())

it('asks for what is missing, then books at the price of the day and goes on to the payment', async () => {
  const post = answer(new ApiResponse('90', { order_id: '42' }))
  await render(<BookingTimePage {...request} />)
  await button('立刻预订').click()
  await toast('请选择拍摄日期')
  await button('开始时间').click()
  await toast('请先选择拍摄日期')
  await chooseDay()
  // 399.5 × 1.2 = 479.40.
  await expect.element(button('¥479.40')).toBeVisible()
  await button('立刻预订').click()
  await toast('请选择开始时间')
  await chooseStart()
  await expect.element(button('当日 13:00')).toBeVisible()
  // The three taps so far each lacked something, so none may have reached the server.
  expect(post).not.toHaveBeenCalled()

  const payment = { name: RouteTable.orderPaymentDetail, arguments: { order_id: '42' } }
  await button('立刻预订').click()
  await expect.poll(() => navigator.pages.at(-1)).toMatchObject(payment)
  const time = { begin_datetime: `${soon} 09:00:00`, end_datetime: `${soon} 13:00:00` }
  const sent = {
    spu_id: 's1',
    camerist_id: '201',
    sku_id: '1',
    ...time,
    text: '',
    activity_type: '3',
    share_user: '302',
    shown_price: '479.40',
  }
  expect(post).toHaveBeenCalledExactlyOnceWith('/orders/generate_order/', sent)
})

it('begins a package of several days with the working hours, and keeps the choice when the server refuses', async () => {
  answer(new ApiResponse(Answer.outdated, { errmsg: '该时间段已被预订' }, '数据错误'))
  await render(<BookingTimePage {...request} />)
  await button('¥1000').click()
  await button('开始时间').click()
  await toast('请先选择拍摄日期')
  await chooseDay()
  await button('立刻预订').click()
  await toast('请选择开始时间')
  await button('结束时间').click()
  await toast('系统将为您确认结束时间')
  await chooseStart()
  await button('立刻预订').click()
  await toast('该时间段已被预订')
  // The refusal must not clear the form: day and start are still chosen, so the end is still
  // shown.
  await expect.element(button('次日 18:00')).toBeVisible()
  expect(navigator.pages.at(-1)?.name).toBe(RouteTable.choosePackagePage)
})

it('begins with the earlier choice, and shows the new price when the server refuses the old one', async () => {
  answer(new ApiResponse(Answer.outdated, { errmsg: '价格已变更，请重新确认' }))
  const [first, second] = request.packagesList
  // Only the price of package 3 differs from the first offer. After the reload it shows as 1200 ×
  // 1.2 = 1440, where the old price would give 1200.
  const data = { ...request, packages: [first, { ...second, basic_price: '1200' }] }
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data }))
  await render(<BookingTimePage {...request} wish={{ sku_id: '3', begin_datetime: `${soon} 09:00:00` }} />)
  await expect.element(button('次日 18:00')).toBeVisible()
  await button('立刻预订').click()
  await toast('价格已变更，请重新确认')
  await expect.element(button('¥1440')).toBeVisible()
  await expect.element(button('次日 18:00')).toBeVisible()
})

it('offers a package of two days only where both are free', async () => {
  const free = dayAfter(soon, 1)
  // The half day needs only `soon` itself and stays possible; two days from `soon` would also need
  // the blocked day after it.
  const blocked = { ...request, can_not_reserve_days: [free], price_float_days: {} }
  await render(<BookingTimePage {...blocked} />)
  const first = button(`${month}月${date}日`)
  await expect.element(first).toBeEnabled()
  await button('¥1000').click()
  await expect.element(first).toBeDisabled()
})

it('tells that a day is full for the chosen package, and names the next free one', async () => {
  // The key is the `num` of the package. The day is chosen while package 1 is selected, which has
  // no full days, and becomes impossible only by the change to package 3. The first start with two
  // free days is then `soon` plus 2.
  const full_days = { 3: [soon, dayAfter(soon, 1)] }
  await render(<BookingTimePage {...request} price_float_days={{}} full_days={full_days} />)
  await chooseDay()
  await button('¥1000').click()
  const [, nextMonth, nextDate] = dayAfter(soon, 2).split('-').map(Number)
  const advice = `${month}月${date}日不可订，最近可订${nextMonth}月${nextDate}日`
  await expect.element(page.getByRole('heading', { name: '拍摄日期' })).toHaveTextContent(advice)
  await expect.element(button(`${month}月${date}日`)).toBeDisabled()
})

it('tells why the wish list did not take the choice, and closes the page when it did', async () => {
  const post = answer(new ApiResponse('0', {}, '网络未连接~'))
  await render(<BookingTimePage {...request} />)
  await button('¥1000').click()
  await chooseDay()
  await chooseStart()
  await button('心愿单').click()
  await toast('网络未连接~')
  post.mockResolvedValue(new ApiResponse('90'))
  await button('心愿单').click()
  // Only the page below is left, so the booking page was popped.
  await expect.poll(() => navigator.pages).toHaveLength(1)
  expect(post.mock.lastCall?.[1]).toMatchObject({ sku_id: 3, begin_datetime: `${soon} 09:00:00` })
  // The request comes by a friend's link, so the form's wish does name the friend; the wish list
  // must not receive it.
  expect(post.mock.lastCall?.[1]).not.toHaveProperty('share_user')
})

// With `data` "1" the server is sent 900, which is 90% of 1000, with "0" the full 1000. The empty
// `price_float_days` keeps the surcharge of the day out of both numbers.
it.each([
  ['1', '900'],
  ['0', '1000'],
])(
  'sends the discounted price only for a first order, and always shows the price of the package: %s',
  async (data, shown_price) => {
    const post = answer(new ApiResponse('90', { order_id: '42' }))
    vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data }))
    const wish = { sku_id: '3', begin_datetime: `${soon} 09:00:00` }
    await render(
      <BookingTimePage {...request} price_float_days={{}} activity_type={BookingSource.firstOrder} wish={wish} />,
    )
    await expect.element(button('¥1000')).toBeVisible()
    await expect.element(button('次日 18:00')).toBeVisible()
    await button('立刻预订').click()
    await expect.poll(() => post.mock.lastCall?.[1]).toMatchObject({ shown_price })
  },
)

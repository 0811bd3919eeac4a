/*
 * Walks through both kinds of withdrawal with the real pages on the real page stack, while the
 * server is replaced by a table. The mocked `ApiClient` looks up each call in `answers`, so a test
 * can change what the server says halfway. Each test starts on the account page with a balance of
 * 100.1, and the helpers must be called in the order in which a user would act.
 */
import { type ComponentType, createElement } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { outside } from '@/platform/outside'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { ExtractCashDetailPage } from './ExtractCashDetailPage'
import { ExtractCashPage, ExtractCommissionPage } from './ExtractCashPage'
import { ExtractCommissionDetailPage } from './ExtractCommissionDetailPage'
import { MyAccountPage, MyCommissionPage } from './MyAccountPage'

// With `spy` the module keeps its real code, so `ApiResponse` still works. Only the methods that
// `beforeEach` replaces behave differently.
vi.mock('@/net/ApiClient', { spy: true })

const { mainTabPage, myAccountPage, extractCashPage, extractCashDetailPage } = RouteTable
const { myCommissionPage, extractCommissionPage, extractCommissionDetailPage } = RouteTable
const done = (data?: unknown) => new ApiResponse('90', { data })
const refusal = (ret: string, errmsg = '') => new ApiResponse(ret, { errmsg }, '操作失败')

/**
 * Keyed by method and path, such as "get /usr/camerist_bill/".
 */
let answers: Record<string, ApiResponse>

// biome-ignore lint/suspicious/noExplicitAny: each page has arguments of its own
const pages: Record<string, ComponentType<any>> = {
  [myAccountPage]: MyAccountPage,
  [extractCashPage]: ExtractCashPage,
  [extractCashDetailPage]: ExtractCashDetailPage,
  [myCommissionPage]: MyCommissionPage,
  [extractCommissionPage]: ExtractCommissionPage,
  [extractCommissionDetailPage]: ExtractCommissionDetailPage,
}

/**
 * The main page has no entry in `pages`, so nothing is drawn for it. A duration of 0 spares the
 * tests the wait for transitions.
 */
const generate = ({ name, arguments: args }: RouteArgs) => ({
  page: pages[name] && createElement(pages[name], args),
  transition: PageRouteType.fade,
  duration: 0,
})

/**
 * Sets what the next load of the balance brings. A page that has already loaded does not change by
 * this.
 */
const holds = (money_cnt: string, alipay_no = '2088') => {
  answers['get /usr/camerist_bill/'] = done({ money_cnt, alipay_no, mobile: '12000000201' })
}
/**
 * `exact` is needed: 提现 is also a part of 支付宝提现 and 申请提现.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const top = () => navigator.pages.at(-1)?.name
/**
 * Needs the account page on top. The click waits for the balance, because the button is missing
 * until it has loaded.
 */
const openForm = async () => {
  await button('提现').click()
  await button('支付宝提现').click()
  await expect.poll(top).toBe(extractCashDetailPage)
}
/** Waits until the code has been sent, then types it. */
const confirm = async () => {
  await expect.element(page.getByText('验证码已发送')).toBeVisible()
  // Searched within the dialog, because the form below can have a text field too.
  await page.getByRole('dialog').getByRole('textbox').fill('123456')
  await button('确认').click()
}
const type = (amount: string) => page.getByPlaceholder('请输入提现金额').fill(amount)

beforeEach(async () => {
  answers = { 'get /usr/pickup_sms/': done() }
  holds('100.1')
  for (const method of ['get', 'post', 'delete'] as const) {
    // The table is read at the time of each call. A call without an entry is refused, which keeps
    // forgotten answers from passing as success.
    vi.mocked(ApiClient[method]).mockImplementation(async (path) => answers[`${method} ${path}`] ?? refusal('0'))
  }
  // The main page lies at the bottom, so that tests can pop the account page and push a new one.
  navigator.start(generate, mainTabPage)
  await render(<PageStack />)
  navigator.push(myAccountPage)
})

// The answer decides where the user ends up. Success and a lost answer both lead back to the
// account page, while a refusal with a reason leaves the form open.
it.each([
  ['taken', done(), myAccountPage, '提交成功'],
  ['a wrong code', refusal(Answer.wrongCode, '验证码错误'), extractCashDetailPage, '验证码错误'],
  ['another one waits', refusal(Answer.notAllowed, '您的上一笔提现正在审核'), extractCashDetailPage, '正在审核'],
  ['no answer', refusal('0'), myAccountPage, '未收到提现结果'],
])('withdraws, and shows the result: %s', async (_name, answer, end, text) => {
  answers['post /usr/camerist_bill/'] = answer
  await openForm()
  await type('60.5')
  await button('申请提现').click()
  // Set before the code is confirmed, so that the account page finds the new balance when it loads
  // again: 100.1 − 60.5 = 39.6.
  holds('39.6')
  await confirm()
  await expect.element(page.getByText(text)).toBeVisible()
  expect(top()).toBe(end)
  const request = { ori_pickup_money: '60.5', pickup_type: 'p001', sms_code: '123456' }
  expect(ApiClient.post).toHaveBeenLastCalledWith('/usr/camerist_bill/', request)
  // This includes the case without an answer: the server may have taken the withdrawal, so the
  // balance has to be loaded again there too.
  if (end === myAccountPage) await expect.element(page.getByText('¥39.60')).toBeVisible()
})

it('shows no balance of before a withdrawal while the new one is on its way', async () => {
  answers['post /usr/camerist_bill/'] = done()
  await openForm()
  await type('60.5')
  await button('申请提现').click()
  // The earlier mock still answers the other calls, since the code has to be sent. Only the
  // balance stays on its way forever.
  const answer = vi.mocked(ApiClient.get).getMockImplementation() as typeof ApiClient.get
  vi.mocked(ApiClient.get).mockImplementation((path, params) =>
    path === '/usr/camerist_bill/' ? new Promise<never>(() => {}) : answer(path, params),
  )
  await confirm()
  await expect.poll(top).toBe(myAccountPage)
  await expect.element(page.getByText('¥100.10')).not.toBeInTheDocument()
  // Without the button, no second withdrawal can start from the outdated amount.
  expect(button('提现').elements()).toEqual([])
})

it('does not ask for a code while the amount is wrong', async () => {
  await openForm()
  // One amount for each check: too many decimals, less than the smallest sum, and 0.01 more than
  // the balance of 100.1.
  const faults = { '1.234': '请检查提现金额!', '0.05': '提现金额不能小于0.1元', '100.11': '您输入的金额有误' }
  for (const [amount, text] of Object.entries(faults)) {
    await type(amount)
    await button('申请提现').click()
    await expect.element(page.getByText(text)).toBeVisible()
  }
  expect(page.getByRole('dialog').elements()).toEqual([])
})

it('still knows an account that was bound on the form when the form opens again', async () => {
  // The page from `beforeEach` may already have loaded an account, so a new one is opened after
  // the answer has changed to none.
  holds('100', '')
  navigator.pop()
  navigator.push(myAccountPage)
  Object.assign(answers, { 'get /pay/alipay/bind_id/': done('signed'), 'post /pay/alipay/bind_id/': done() })
  // Stands in for the payment app. The id that it returns is the one that must be posted.
  outside.showCashier = async () => ({ user_id: '2088201' })
  await expect.element(page.getByText('¥100.00')).toBeVisible()
  await openForm()
  await button('请绑定支付宝').click()
  await expect.element(button('已绑定')).toBeVisible()
  expect(ApiClient.post).toHaveBeenLastCalledWith('/pay/alipay/bind_id/', { user_id: '2088201' })
  // The server's table still says that no account is bound. The form can know of it only from the
  // shared `model`, whose account the refresh in between must leave alone.
  navigator.pop()
  await button('支付宝提现').click()
  answers['delete /pay/alipay/bind_id/'] = refusal(Answer.gone)
  await button('已绑定').click()
  await button('解绑').click()
  await expect.element(page.getByText('解除支付宝绑定失败,请重试')).toBeVisible()
})

it('shows no balance after a failed load', async () => {
  answers['get /usr/camerist_bill/'] = refusal(Answer.serverFault)
  // The first page may have loaded before the answer was changed, so a new one has to meet the
  // fault.
  navigator.pop()
  navigator.push(myAccountPage)
  await expect.element(page.getByText('重新加载~')).toBeVisible()
  // Not even a zero may show, as it could be taken for the real balance.
  await expect.element(page.getByText('¥')).not.toBeInTheDocument()
})

it('withdraws the whole commission, to an account of its own', async () => {
  const earned = (total_bill_cnt: string) => {
    answers['get /activity/join_activity_v1/'] = done({ total_bill_cnt })
  }
  earned('17.97')
  Object.assign(answers, {
    'get /activity/ac_pickup_money_v1/': done({
      pickup_card: '',
      pickup_type: '',
      real_name: '',
      mobile: '12000000301',
    }),
    'get /pay/alipay/bind_id/': done('signed'),
    'post /activity/bind_pickup_card/': done(),
    'post /activity/ac_pickup_money_v1/': done(),
  })
  outside.showCashier = async () => ({ user_id: '2088301' })
  navigator.pop()
  navigator.push(myCommissionPage)
  await expect.element(page.getByText('¥17.97')).toBeVisible()
  await button('提现').click()
  await button('支付宝提现').click()
  await button('申请提现').click()
  // The button and the toast have the same words. The second match proves that submitting without
  // an account was refused.
  await expect.element(page.getByText('请绑定支付宝').nth(1)).toBeVisible()
  await button('请绑定支付宝').click()
  await expect.element(button('已绑定')).toBeVisible()
  await button('申请提现').click()
  // The commission page loads again after the withdrawal, and must find this sum instead of 17.97.
  earned('0.00')
  await confirm()
  await expect.element(page.getByText('¥0.00')).toBeVisible()
  expect(top()).toBe(myCommissionPage)
  // The request names no amount, and the empty `real_name` is sent along as it was loaded.
  const request = { pickup_type: 'p001', pickup_card: '2088301', real_name: '', sms_code: '123456' }
  expect(ApiClient.post).toHaveBeenLastCalledWith('/activity/ac_pickup_money_v1/', request)
})

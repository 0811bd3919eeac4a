/*
 * Fills in the login, registration and WeChat forms as a user would and checks what they do with
 * the server's answer: the toast, the fields, the dialogs and the page stack. `ApiClient` and
 * `startUserSession` are spied on, so a test picks the answer and whether the session starts. By
 * default the session start fails, and a test that needs a working login replaces it. The page
 * stack and the current user are shared state, hence the reset before the tests.
 */
import type { ReactNode } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer, closedAccount } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { wechatSdk } from '@/platform/wechatSdk'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { enterAsGuest } from './enterAsGuest'
import { ResetPasswordPage } from './ForgotPasswordPage'
import { finishLogin } from './finishLogin'
import { invitationInUse } from './invitationInUse'
import { PasswordLoginPage } from './PasswordLoginPage'
import { RegisterPage } from './RegisterPage'
import { requireLogin } from './requireLogin'
import { SmsLoginPage } from './SmsLoginPage'
import { startUserSession } from './userSession'
import { WechatBindMobilePage } from './WechatBindMobilePage'
import { WechatOAuthClient, WechatUserInfo } from './WechatOAuthClient'

// With `spy` the module keeps its real code, so `ApiResponse` still works as a class while the
// tests answer the calls of `ApiClient`.
vi.mock('@/net/ApiClient', { spy: true })
vi.mock('./userSession', { spy: true })

const password = 'Quovix2026'
const identity = { nickname: '小鱼儿', photo: '', openid: 'o1' }
const byCode = { 输入手机号: '13912345678', 输入验证码: '123456' }

type Way = [name: string, page: ReactNode, texts: Record<string, string>, button: string]

const ways: Way[] = [
  ['code', <SmsLoginPage key="" />, byCode, '确认登录'],
  ['password', <PasswordLoginPage key="" />, { 输入手机号: '13912345678', 输入密码: password }, '确认登录'],
  ['registration', <RegisterPage key="" />, { ...byCode, 输入密码: password, 再次输入密码: password }, '注册'],
  ['WeChat', <SmsLoginPage key="" />, { 输入手机号: '139' }, '微信登录'],
  ['WeChat with a number', <WechatBindMobilePage key="" {...identity} />, byCode, '提交'],
]

/**
 * Five ways times three outcomes give 15 tests. In the last outcome the answer is no refusal, but
 * the mocked session start rejects.
 */
const outcomes: Record<string, { response: ApiResponse; toast?: string }> = {
  'a refusal': { response: new ApiResponse(Answer.expiredCode, {}, '短信验证码过期'), toast: '短信验证码过期' },
  // The request itself shows the message.
  'a lost network': { response: new ApiResponse('0', {}, '网络未连接~') },
  'a failed session start': { response: new ApiResponse('90', { data: { mobile: '139' } }), toast: '登录失败，请重试' },
}

beforeEach(() => {
  startTestPage(RouteTable.loginMobilePage)
  AppGlobals.currentUser = undefined
  wechatSdk.installed.next(true)
  vi.spyOn(WechatOAuthClient, 'authorise').mockResolvedValue(WechatUserInfo.of(identity))
  vi.mocked(startUserSession).mockRejectedValue(new Error('no database'))
  vi.mocked(ApiClient.currentUsername).mockReturnValue('139')
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
})

it.each(ways.flatMap((way) => Object.keys(outcomes).map((outcome) => [way[0], outcome, way] as const)))(
  'login by %s: %s leaves the form as it was, and no dialog',
  async (_name, outcome, [, view, texts, button]) => {
    const { response, toast } = outcomes[outcome] ?? {}
    // The reset forgets the calls of earlier tests, which the count of one request below would
    // otherwise include.
    const request = vi
      .mocked(ApiClient.post)
      .mockReset()
      .mockResolvedValue(response as ApiResponse)
    await render(view)
    // The match is exact because '输入密码' is also part of the placeholder '再次输入密码'.
    for (const [hint, text] of Object.entries(texts)) await page.getByPlaceholder(hint, { exact: true }).fill(text)
    await page.getByRole('button', { name: button, exact: true }).click()

    // Waits for the request first: before it is sent, a missing dialog and unchanged fields would
    // prove nothing.
    await expect.poll(() => request.mock.calls).toHaveLength(1)
    if (toast) await expect.element(page.getByRole('alert')).toHaveTextContent(toast)
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    for (const [hint, text] of Object.entries(texts)) {
      await expect.element(page.getByPlaceholder(hint, { exact: true })).toHaveValue(text)
    }
    expect(navigator.pages).toHaveLength(1)
  },
)

it.each([
  [new ApiResponse(Answer.noSuchUser, {}, '用户错误'), '用户错误'],
  // Strangers must not learn which numbers have an account.
  [new ApiResponse(Answer.unknownMobile, { errmsg: '该用户未注册' }), '账号或密码错误'],
])('tells why a login was refused: %o', async (response, text) => {
  // No form is rendered here, so the toast comes from `finishLogin` itself, which reports the
  // refusal by `false` and does not throw.
  expect(await finishLogin(response)).toBe(false)
  await expect.element(page.getByRole('alert')).toHaveTextContent(text)
})

it('refuses the login if the browser blocks cookies, and says so', async () => {
  vi.mocked(ApiClient.currentUsername).mockReturnValue(undefined)
  expect(await finishLogin(new ApiResponse('90', { data: { mobile: '139' } }))).toBe(false)
  await expect.element(page.getByRole('alert')).toHaveTextContent('浏览器禁止了Cookie')
})

it('starts no session for a WeChat user without a number', async () => {
  // Clears the calls but keeps the rejecting mock; calls left from earlier tests would break the
  // last check.
  vi.mocked(startUserSession).mockClear()
  // An answer without `mobile`. The toast is the same as for a failed session start, so it takes
  // the last check to tell the two apart.
  vi.mocked(ApiClient.post)
    .mockReset()
    .mockResolvedValue(new ApiResponse('90', { data: {} }))
  await render(<SmsLoginPage />)
  await page.getByRole('button', { name: '微信登录' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('登录失败，请重试')
  expect(startUserSession).not.toHaveBeenCalled()
})

it('tells the owner of a closed account how to contact the support', async () => {
  // A closed account comes with the same code, `noSuchUser`, as a plain refusal; `errmsg` is what
  // marks it.
  expect(await finishLogin(new ApiResponse(Answer.noSuchUser, { errmsg: closedAccount }))).toBe(false)
  await page.getByRole('button', { name: '联系客服' }).click()
  await expect.poll(() => navigator.top?.settings.name).toBe(RouteTable.contactUsPage)
})

it('reopens the page that a guest has left to log in, also after a password reset', async () => {
  vi.mocked(startUserSession).mockImplementation(async () => {
    AppGlobals.currentUser = UserProfile.of({ username: '301' })
  })
  // The order matters: the guest enters, meets a page that needs a login and leaves a callback
  // behind, then goes on to the password reset. The callback, the second argument, must survive
  // until `finishLogin` has succeeded.
  enterAsGuest()
  requireLogin(vi.fn(), () => navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Order', spu_id: 's1' }))
  navigator.push(RouteTable.resetPwdPage, { mobile: '139', code: '1' })
  vi.mocked(ApiClient.post)
    .mockReset()
    .mockResolvedValue(new ApiResponse('90', { data: {} }))
  const form = await render(<ResetPasswordPage mobile="139" code="1" />)
  for (const hint of ['输入密码', '再次输入密码']) await page.getByPlaceholder(hint, { exact: true }).fill(password)
  await page.getByRole('button', { name: '密码重置' }).click()
  await expect.poll(() => navigator.pages.map(({ name }) => name)).toEqual([RouteTable.loginMobilePage])
  await form.rerender(<SmsLoginPage />)
  await expect.element(page.getByRole('button', { name: '随便逛逛' })).toBeInTheDocument()
  await expect.element(page.getByRole('button', { name: '返回' })).not.toBeInTheDocument()

  // The main page takes the place of the login page, and the callback pushes the detail page on
  // top of it.
  expect(await finishLogin(new ApiResponse('90', { data: {} }))).toBe(true)
  expect(navigator.pages.map(({ name }) => name)).toEqual([RouteTable.mainTabPage, RouteTable.seriesDetailPage])
})

it('blocks Back while a login is being sent: else the user could type another number, and get into the account of the first', async () => {
  navigator.push(RouteTable.loginPassWordPage)
  vi.mocked(ApiClient.post)
    .mockReset()
    .mockReturnValue(new Promise(() => {}))
  await render(<PasswordLoginPage />)
  for (const hint of ['输入手机号', '输入密码']) await page.getByPlaceholder(hint).fill('139')
  await page.getByRole('button', { name: '确认登录' }).click()
  await expect.element(page.getByRole('dialog')).toBeInTheDocument()
  // The dialog's own history entry must exist before Back is pressed, otherwise Back would act on
  // the page.
  await expect.poll(() => window.history.state?.depth).toBe(2)
  // `history.back()` works asynchronously, so the listener is set up before the call and awaited
  // after it.
  const cameBack = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  window.history.back()
  await cameBack
  // Only an open dialog puts its entry back into the history.
  await expect.poll(() => window.history.state?.depth).toBe(2)
  expect(navigator.pages).toHaveLength(2)
  // The request never ends, so the test has to close the dialog itself.
  LoadingDialog.hide()
})

it('fills in the invitation code of the link that has opened the app', async () => {
  const address = window.location.href
  // Changes the address without a reload and passes the history state on, which holds the `depth`
  // of the current entry.
  window.history.replaceState(window.history.state, '', '?t=8&i=K2M9XR')
  invitationInUse.readLink()
  window.history.replaceState(window.history.state, '', address)
  // Each page is unmounted before the next, as the locator has to find a single field. That the
  // second one is filled, too, shows that displaying the code does not use it up.
  for (const view of [<SmsLoginPage key="" />, <RegisterPage key="" />]) {
    const { unmount } = await render(view)
    await expect.element(page.getByPlaceholder('邀请码')).toHaveValue('K2M9XR')
    await unmount()
  }
  invitationInUse.keep('')
})

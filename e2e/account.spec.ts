/*
 * Walks an account through its life in a real browser: registration, a lost password, a first
 * WeChat sign-in, and two windows that share one set of cookies. The tests act through the page
 * with the helpers of journey.ts, and look into server.accounts for what the page cannot show.
 * Within a test the steps build on each other: the number registered first is the one whose
 * password is reset later. The last two tests use a second window to make the first one stale, and
 * check what it shows after its reload.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, fillIn, logIn, password, tap, test, topPage } from './journey.ts'

const mobile = '13912345678'
const newPassword = 'Herbst2026'

test('an account, from its registration to a new password', async ({ page, server }) => {
  const asked: string[] = []
  // The listener must be in place before goto, or the first requests would be missed.
  page.on('request', (request) => asked.push(request.url()))
  await page.goto('/')
  await tap(page, '账号密码登录')
  await tap(page, '注册')
  // So far just login pages were open, so the list of requests since the start may hold none for
  // the home feed.
  expect(asked.filter((address) => /recommend|circles|HomePage/.test(address))).toEqual([])
  await fillIn(page, { 输入手机号: mobile })
  await tap(page, '获取验证码')
  await fillIn(page, { 输入验证码: '123456', 输入密码: password, 再次输入密码: password, 邀请码: 'K2M9XR' })
  await tap(page, '注册')
  await expect(page.getByRole('navigation')).toBeVisible()
  // The optional chaining gives undefined while the account does not exist yet, so the poll goes
  // on instead of throwing.
  await expect.poll(() => server.accounts.ofMobile(mobile)?.invitedWith).toBe('K2M9XR')

  // Back leaves the app, and no login page shows on the way. The next start needs no login.
  await expect(page.locator('[data-route]')).toHaveCount(1)
  // With one page left in the app, a single step back reaches about:blank, where the tab began.
  await page.goBack()
  expect(page.url()).toBe('about:blank')
  await page.goto('/')
  await expect(page.getByRole('navigation')).toBeVisible()

  // One answer with ret 4101 is enough to send the user to the login page. Because of times: 1,
  // later version requests reach the server again.
  await page.route('**/main/version/*', (route) => route.fulfill({ json: { ret: '4101' } }), { times: 1 })
  await page.reload()
  await expect(page.getByRole('heading', { name: '快捷登录' })).toBeVisible()
  // The login page replaced what was open, so there is nothing to go back to.
  await expect(page.getByRole('button', { name: '返回' })).toHaveCount(0)

  await tap(page, '账号密码登录')
  await tap(page, '忘记密码？')
  await fillIn(page, { 输入手机号: mobile })
  await tap(page, '获取验证码')
  await fillIn(page, { 输入验证码: '123456' })
  await tap(page, '确认')
  await fillIn(page, { 输入密码: newPassword, 再次输入密码: newPassword })
  await tap(page, '密码重置')
  await expect(page.getByRole('alert')).toHaveText('密码重置成功,请重新登录')
  await expect(page.locator('[data-route]')).toHaveCount(1)

  await tap(page, '账号密码登录')
  // The old password has to fail first: a login with the new one alone would not prove that the
  // old one stopped working.
  await fillIn(page, { 输入手机号: mobile, 输入密码: password })
  await tap(page, '确认登录')
  await expect(page.getByRole('alert')).toHaveText('账号或密码错误')
  // Just the password is typed again, so the form must have kept the number after the refusal.
  await fillIn(page, { 输入密码: newPassword })
  await tap(page, '确认登录')
  await expect(page.getByRole('navigation')).toBeVisible()
})

test('a new WeChat identity binds a number, and is known from then on', async ({ page, server }) => {
  await page.goto('/')
  await fillIn(page, { 输入手机号: mobile })
  // Start waiting before the tap and await afterwards: a quick response would otherwise be missed.
  // The reload must not come before the answer.
  const sent = page.waitForResponse('**/usr/send_sms/')
  await tap(page, '获取验证码')
  await sent
  await page.reload()
  await expect(page.getByPlaceholder('输入手机号')).toHaveValue(mobile)

  // Answers the WeChat request for permission once. It returns when no dialog is left, so that the
  // next step cannot click into a closing one.
  const choose = async (answer: string) => {
    await page.getByRole('button', { name: '微信登录' }).click()
    await page.getByText('山野来信').click()
    await page.getByRole('button', { name: answer }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await choose('拒绝')
  await expect(page.getByRole('alert')).toHaveText('获取微信权限失败,请重试')
  await choose('允许')
  await expect(page.getByRole('heading', { name: '绑定手机号' })).toBeVisible()
  await fillIn(page, { 输入手机号: mobile })
  await tap(page, '获取验证码')
  await fillIn(page, { 输入验证码: '123456' })
  await tap(page, '提交')
  await expect(page.getByRole('navigation')).toBeVisible()
  // The new account takes its nickname from the chosen identity, and remembers that identity as
  // its wechat.
  expect(server.accounts.ofMobile(mobile)).toMatchObject({ nickname: '山野来信', wechat: '山野来信' })

  // Without cookies the reload ends at the login page. The same identity now leads straight to the
  // navigation, with no number to bind.
  await page.context().clearCookies()
  await page.reload()
  await choose('允许')
  await expect(page.getByRole('navigation')).toBeVisible()
})

test('an old window reloads when another user signs in elsewhere, and keeps the typed text of the first one', async ({
  page,
  context,
  server,
}) => {
  // Another port shares the cookies, but has storage of its own.
  const other = createServer((...all) => server.http.server.emit('request', ...all)).listen()
  const second = await context.newPage()
  // The title marks the old document: a reload builds a new one, so the title 'old' disappears.
  // Clearing the cookies affects both windows, and the login in the second one then sets those
  // which the old window will send, too.
  const logInThere = async (mobile: string) => {
    await page.evaluate(() => {
      document.title = 'old'
    })
    await context.clearCookies()
    // listen() was called without a port, so the system chose a free one, which has to be read
    // here.
    await second.goto(`http://localhost:${(other.address() as AddressInfo).port}`)
    await logIn(second, mobile)
    // The old window reloads at its next request. Coming back to it sends one, unless one is under way: so try several times.
    await expect(async () => {
      // A reload in the middle of evaluate makes it fail. That is the wanted outcome, so the error
      // is dropped and the title decides.
      await page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange'))).catch(() => {})
      await expect(page).not.toHaveTitle('old', { timeout: 1000 })
    }).toPass()
  }
  // A locator is looked up at each use, so this one still works after the reloads.
  const nickname = topPage(page).getByPlaceholder('请输入昵称')
  const openProfile = async () => {
    await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
    await tap(page, '编辑个人资料')
  }

  await page.goto('/')
  await logIn(page)
  await openProfile()
  await nickname.fill('大鱼')
  // The second user must see 林见鹿 and not the draft 大鱼. After the return to 12000000301 the draft
  // is there again, so drafts are kept per user.
  await logInThere('12000000201')
  await openProfile()
  await expect(nickname).toHaveValue('林见鹿')
  await logInThere('12000000301')
  await openProfile()
  await expect(nickname).toHaveValue('大鱼')
  // Connections kept open by the browser would hold up the end of close().
  other.closeAllConnections()
  other.close()
})

test('a window reloads when the user goes on in it after another one was used: that one may have published since', async ({
  page,
  context,
}) => {
  await page.goto('/')
  await logIn(page)
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await tap(page, '编辑个人资料')
  const second = await context.newPage()
  // Opening the second window puts the first on hold. Going on in the first reloads it, which
  // closes the profile page and leaves one page, and now the second window is on hold.
  await second.goto('/')
  await page.getByRole('button', { name: '在此继续' }).click()
  await expect(page.getByRole('navigation')).toBeVisible()
  await expect(page.locator('[data-route]')).toHaveCount(1)
  await expect(second.getByRole('button', { name: '在此继续' })).toBeVisible()
})

import { mkdirSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { openSecureLine } from '../server/line/secureLine.ts'
import { expect, logIn, sendLogin, swipe, tap, test, topPage } from './journey.ts'

const tab = (name: string) => ({ name, exact: true })
const link = '/?u=100000301&c=100000201&t=5&d=s1007'

test.describe('with posters', () => {
  test.use({ showsPoster: true })
  test('a guest looks around, logs in and stays signed in', async ({ page }) => {
    await page.goto('/')
    await page.getByRole('button', { name: '随便逛逛' }).click()
    await page.getByRole('button', tab('我的')).click()
    await expect(page.getByRole('heading', { name: '我的主页' })).toBeVisible()
    await page.getByRole('button', { name: '登录/注册' }).click()
    await logIn(page)

    // The second start shows a poster for some seconds.
    await page.reload()
    await page.getByRole('button', tab('我的')).click()
    await expect(page.getByRole('heading', { name: '我的主页' })).toBeHidden()

    // The main page loads behind the poster. The linked page opens after it.
    const posters = () => page.evaluate(() => localStorage.getItem('START_POSTER_IMAGE'))
    // The server draws them first.
    await expect.poll(posters, { timeout: 120_000 }).not.toBe(null)
    await page.goto(link, { waitUntil: 'commit' })
    await page.locator('[data-route="kLaunch"] + [data-route="/"]').waitFor({ state: 'attached' })
    await page.locator('[data-route="/seriesDetailPage"]').waitFor({ state: 'attached' })
    expect(await page.locator('[data-route="kLaunch"]').count()).toBe(0)
  })
})

test('a shared link opens what it leads to, once, also after a login', async ({ page }) => {
  await page.goto(link)
  await sendLogin(page)
  await expect(page.locator('[data-route="/seriesDetailPage"]')).toBeVisible()
  await page.reload()
  await page.getByRole('navigation').waitFor()
  await expect(page.locator('[data-route="/seriesDetailPage"]')).toHaveCount(0)
})

test('a phone gets the app by https, with a certificate that it can accept', async ({ browser, server }, {
  outputDir,
}) => {
  mkdirSync(outputDir, { recursive: true })
  const secure = await openSecureLine(server.http.server, { folder: outputDir, port: 0, addresses: [] })
  const { port } = secure.address() as AddressInfo
  const page = await browser.newPage({ baseURL: `https://localhost:${port}`, ignoreHTTPSErrors: true })
  await page.goto('/')
  await logIn(page)
})

test('a page closes by its button, the Back key and a swipe from the edge', async ({ page }) => {
  const opened = page.locator('[data-route="/seriesDetailPage"]')
  for (const goBack of [
    () => page.getByRole('button', { name: '返回' }).click(),
    () => page.goBack(),
    () => swipe(page, [4, 400], [300, 410]),
  ]) {
    await page.goto(link)
    await page.getByRole('button', { name: '随便逛逛' }).click()
    await expect(opened).toBeVisible()
    await opened.evaluate((element) => Promise.allSettled(element.getAnimations().map(({ finished }) => finished)))
    await goBack()
    await expect(opened).toHaveCount(0)
    await expect(page.getByRole('navigation')).toBeVisible()
  }
})

test('without a network the app starts, and tells so on pages that need one', async ({ page, context }) => {
  await page.goto('/')
  // The network fails before the app has preloaded its other files.
  const isMissing = page.waitForEvent('requestfailed', (request) => request.url().includes('MessageCenterScreen'))
  const database = page.waitForResponse(/sqlite3.*\.wasm/)
  await logIn(page)
  await (await database).finished()
  await context.setOffline(true)
  await isMissing
  await context.setOffline(false)
  const isPrepared = () => page.evaluate(async () => (await caches.match('/')) !== undefined)
  await expect.poll(isPrepared).toBe(true)
  await context.setOffline(true)
  await page.reload()
  await expect(page.getByRole('navigation').getByRole('button').first()).toBeVisible()
  await expect(page.getByText('网络出错了~')).toBeVisible()
  // The user has never opened these pages.
  await page.getByRole('button', { name: '消息' }).click()
  await tap(page, /^林见鹿/)
  await expect(topPage(page).getByPlaceholder('请输入消息')).toBeVisible()
})

test('a start that fails on a bad network is repeated by itself', async ({ page }) => {
  await page.route('**/bundle/index-*.js', (route) => route.abort(), { times: 1 })
  await page.goto('/')
  await expect(page.getByRole('button', { name: '随便逛逛' })).toBeVisible()
})

test('a page opened without a network appears when that is back', async ({ page, context }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '随便逛逛' }).click()
  const best = page.getByRole('img', { name: /^今日最佳摄影师/ })
  await best.waitFor()
  await context.setOffline(true)
  await best.click()
  await expect(page.getByRole('button', { name: '网络出错了~ 重新加载~' })).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('每日人气')).toBeVisible()
})

test('a page whose file was deleted by a new build lets the user restart the app', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '随便逛逛' }).click()
  const best = page.getByRole('img', { name: /^今日最佳摄影师/ })
  await best.waitFor()
  await page.route('**/*.js', (route) => route.fulfill({ status: 404 }))
  await best.click()
  const restart = page.waitForRequest((request) => request.isNavigationRequest())
  await page.getByRole('button', { name: '重新加载~' }).click()
  await restart
  await page.unrouteAll()
  await expect(page.getByRole('button', { name: '随便逛逛' })).toBeVisible()
})

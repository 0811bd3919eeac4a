import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, type BrowserContext, test as base, expect, type Page } from '@playwright/test'
import sharp from 'sharp'
import { keepMessages, spreadTaps } from '../scripts/testedPage.ts'
import { timeText } from '../server/clock.ts'
import { createServer } from '../server/createServer.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { serveAppPages } from '../server/pages/appPages.ts'
import type { Order } from '../server/tables/orders.ts'
import { speakPlainly } from './plainSpeech.ts'

interface Journey {
  /** A server of the journey's own, with the demo data. */
  server: LocalServer
  /** The folder of the built pages. */
  pages: string
  /** From their second start on phones show a poster, which takes some seconds. */
  showsPoster: boolean
  /** The server knows only the common contract: see plainSpeech.ts. */
  isPlain: boolean
  phones: undefined
}

/** A journey is an end-to-end test: it uses the built app, on a server and in a browser of its own. */
export const test = base.extend<Journey>({
  showsPoster: [false, { option: true }],
  isPlain: [false, { option: true }],
  phones: [
    async ({ browser, showsPoster }, use) => {
      const prepare = (phone: BrowserContext) => {
        phone.addInitScript(spreadTaps)
        phone.addInitScript(keepMessages)
        if (!showsPoster) phone.addInitScript(() => localStorage.removeItem('START_POSTER_IMAGE'))
      }
      browser.on('context', prepare)
      await use(undefined)
      browser.off('context', prepare)
    },
    { auto: true },
  ],
  pages: 'dist',
  server: async ({ pages, isPlain, browser }, use) => {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-journey-'))
    const server = await createServer({ folder })
    serveAppPages(server.http, pages)
    if (isPlain) speakPlainly(server)
    await server.listen(0)
    await use(server)
    // Close the pages first: their last requests would find a server without its folder.
    for (const phone of browser.contexts()) await phone.close()
    await server.close()
    rmSync(folder, { recursive: true })
  },
  baseURL: async ({ server }, use) => {
    const address = server.http.server.address()
    await use(`http://localhost:${typeof address === 'object' ? address?.port : ''}`)
  },
  page: async ({ page }, use) => {
    const refused: string[] = []
    page.on('console', (message) => {
      if (message.text().includes('Content Security Policy')) refused.push(message.text())
    })
    await use(page)
    expect(refused, 'The browser may not load this: see contentPolicy.ts').toEqual([])
  },
})

export { expect }

export const password = 'Quovix2026'

/** The page on top. Those below it stay in the document. */
export const topPage = (page: Page) => page.locator('[data-route]').last()

/** Taps a button on the page on top. */
export const tap = (page: Page, name: string | RegExp) =>
  topPage(page).getByRole('button', { name, exact: true }).click()

/** A photo of its own colour for each name. */
async function photo(name: string) {
  const background = `hsl(${(name.charCodeAt(0) * 47) % 360}, 45%, 60%)`
  const picture = sharp({ create: { width: 1200, height: 900, channels: 3, background } })
  return { name: `${name}.jpg`, mimeType: 'image/jpeg', buffer: await picture.jpeg().toBuffer() }
}

/** Picks photos from the phone's own album. */
export async function pickPhotos(page: Page, button: string, names: string[]) {
  await tap(page, button)
  await topPage(page)
    .getByLabel('手机相册')
    .setInputFiles(await Promise.all(names.map(photo)))
  await topPage(page)
    .getByRole('button', { name: /^确定\(/ })
    .click()
}

/** Logs in by password, and waits for the main page. */
export async function logIn(page: Page, mobile?: string) {
  await sendLogin(page, mobile)
  await page.getByRole('navigation').waitFor()
}

/** Logs in by password. For a login that leads on to another page than the main one. */
export async function sendLogin(page: Page, mobile = '12000000301') {
  await page.getByRole('button', { name: '账号密码登录' }).click()
  await fillIn(page, { 输入手机号: mobile, 输入密码: password })
  await topPage(page).getByRole('button', { name: '确认登录' }).click()
}

/** Opens the staff's tools in another browser. */
export async function openStaffTools(browser: Browser) {
  const page = await browser.newPage()
  await page.goto('/')
  await logIn(page, '12000000120')
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await page.getByRole('button', { name: '系统设置' }).click()
  await tap(page, '关于我们')
  await topPage(page).locator('main header').getByRole('button').dblclick()
  return page
}

/** Types into the fields of the page on top, by their hints. */
export async function fillIn(page: Page, texts: Record<string, string>) {
  for (const [hint, text] of Object.entries(texts)) {
    await topPage(page).getByPlaceholder(hint, { exact: true }).fill(text)
  }
}

/** Goes to the cashier. Its button shows that the page is ready. */
export async function goToCashier(page: Page) {
  await page.getByRole('button', { name: '现在支付' }).click()
  await page.getByRole('button', { name: /^支付￥/ }).click()
  const cashier = page.frameLocator('iframe')
  await expect(cashier.getByRole('button', { name: '确认付款' })).toBeVisible()
  // Waits until the frame has moved in: a tap inside it would miss before.
  await page.locator('iframe').hover()
  return cashier
}

export const isOpen = (page: Page, route: string, timeout?: number) =>
  expect(page.locator(`[data-route="${route}"]:not([inert])`)).toBeVisible({ timeout })

/** From the page of a series to an order that waits for its payment. */
export async function bookLastDay(page: Page) {
  await isOpen(page, '/seriesDetailPage')
  await topPage(page).getByRole('button', { name: '立刻预订', exact: true }).click()
  await isOpen(page, '/choosePackagePage')
  // No shoot of the demo data is as late as that.
  for (const _ of [1, 2]) await topPage(page).getByRole('button', { name: '下个月' }).click()
  await topPage(page)
    .getByRole('button', { name: /月\d+日$/ })
    .and(page.locator(':enabled'))
    .last()
    .click()
  await topPage(page).getByRole('button', { name: '开始时间' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await topPage(page).getByRole('button', { name: '立刻预订' }).click()
  await isOpen(page, '/orderPaymentDetail')
}

/** Opens an order in the photographer's list. */
export async function openReceivedOrder(page: Page, { id }: Order) {
  await page.getByRole('button', { name: '摄影计划' }).click()
  await tap(page, '订单管理')
  await topPage(page)
    .getByRole('button', { name: new RegExp(id) })
    .click()
}

/** Opens the day of an order in the photographer's calendar. */
export async function openShootDay(page: Page, { beginsAt }: Order) {
  await page.getByRole('button', { name: '摄影计划' }).click()
  // When its orders arrive, the calendar turns to the next one: wait for that.
  await page
    .getByRole('button', { name: /^\d+\/\d/ })
    .first()
    .waitFor()
  const [year, month, day] = timeText(beginsAt).slice(0, 10).split('-').map(Number)
  const name = page.getByRole('heading', { name: /^\d+年\d+月$/ })
  while ((await name.textContent()) !== `${year}年${month}月`)
    await page.getByRole('button', { name: '下个月' }).click()
  await page.getByRole('button', { name: new RegExp(`^${day}/`) }).click()
}

/** How long a voice message may take to arrive, in milliseconds: a busy machine encodes it slowly. */
export const voicePatience = 120_000

/** Sends a voice message in the open chat. */
export async function speak(page: Page) {
  await topPage(page).getByRole('button', { name: '语音', exact: true }).click()
  await topPage(page).getByRole('button', { name: '按住 说话' }).hover()
  // A busy machine opens the microphone late.
  const begun = page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const { start } = MediaRecorder.prototype
        MediaRecorder.prototype.start = function () {
          start.call(this)
          resolve()
        }
      }),
  )
  await page.mouse.down()
  await begun
  // The length of the voice message.
  await page.waitForTimeout(700)
  await page.mouse.up()
}

/** A finger that is put down and drawn over the screen. */
export async function swipe(page: Page, from: [x: number, y: number], to: [x: number, y: number], steps = 8) {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', x: number, y: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await send('touchStart', ...from)
  for (let step = 1; step <= steps; step++) {
    const part = step / steps
    await send('touchMove', from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part)
  }
  await send('touchEnd', ...to)
  await session.detach()
}

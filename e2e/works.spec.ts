import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { drawQrCode } from '../server/drawing/drawQrCode.ts'
import { expect, isOpen, logIn, sendLogin, test, topPage } from './journey.ts'

test('a guest finds a series in the feed, looks at its photos, and has to log in to book it', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '随便逛逛' }).click()
  const cards = page.getByRole('article')
  const book = cards.getByRole('button', { name: '预约' }).first()
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded()
    await expect(book).toBeVisible({ timeout: 100 })
  }).toPass()
  await book.click()

  const shown = topPage(page)
  for (const name of ['评价', '详情', '照片墙']) {
    const tab = shown.getByRole('tab', { name })
    await tab.click()
    await expect(tab).toHaveAttribute('aria-selected', 'true')
  }
  // The top of the page shows the first photo only.
  const photo = page.locator('[data-route]').nth(1).getByLabel('第2张照片')
  const placeOfPhoto = async () => (await photo.boundingBox())?.y
  await photo.click()
  await expect(page.locator('[data-route]')).toHaveCount(3)
  const place = await placeOfPhoto()
  await page.goBack()
  await expect(page.locator('[data-route]')).toHaveCount(2)
  await expect.poll(placeOfPhoto).toBe(place)

  await shown.getByRole('button', { name: '立刻预订', exact: true }).click()
  await sendLogin(page)
  await isOpen(page, '/seriesDetailPage')
})

const scan = async (page: Page, picture: Buffer) => {
  const scanner = page.locator('[data-route="/barcodeReaderPage"]:not([inert])')
  if (!(await scanner.isVisible())) await page.getByRole('button', { name: '扫一扫' }).click()
  const file = { name: 'code.png', mimeType: 'image/png', buffer: picture }
  await scanner.getByLabel('从相册选择').setInputFiles(file)
}

test('a scanned code opens what is shared, or signs in a web browser if the user wants it', async ({
  page,
  browser,
  baseURL,
}) => {
  const web = await browser.newPage()
  await web.goto('/w/login/')
  const code = await web.locator('.code').screenshot()
  await page.goto('/')
  await logIn(page)

  // Each scan of the code asks again.
  for (const _ of [1, 2]) {
    await scan(page, code)
    await page.getByRole('button', { name: '取消' }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await page.goBack()
  await expect(page.locator('[data-route]')).toHaveCount(1)
  await expect(web.getByText('已登录')).toBeHidden()

  await scan(page, code)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(web.getByText('已登录')).toBeVisible()
  await expect(web.getByText('小鱼')).toBeVisible()

  const shared = await drawQrCode(`${baseURL}/web/share/?u=100000201&c=100000201&t=5&d=s1041`)
  await scan(page, await sharp(Buffer.from(shared.text), { density: 600 }).png().toBuffer())
  await expect(page.getByText('此摄影服务已删除')).toBeVisible()
})

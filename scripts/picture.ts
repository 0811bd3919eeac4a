import type { Browser, Page } from 'playwright'
import sharp from 'sharp'
import { waitForContent } from '../bench/board.ts'
import { withServer } from '../bench/withServer.ts'
import { isOpen, logIn, sendLogin, tap, topPage } from '../e2e/journey.ts'
import { build } from './build.ts'
import { spreadTaps } from './testedPage.ts'

const file = 'docs/app.webp'
/**
 * The same for the phones and for the picture, so that screenshots keep their size in it: scaled, their texts would blur. The sizes below
 * become whole pixels by this factor.
 */
const deviceScaleFactor = 1.6

async function openPhone(browser: Browser, address: string) {
  const phone = await browser.newPage({ viewport: { width: 375, height: 845 }, deviceScaleFactor, locale: 'zh-CN' })
  await phone.addInitScript(spreadTaps)
  // Phones keep the lowest buttons off their rounded edge.
  const session = await phone.context().newCDPSession(phone)
  await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 16 } })
  await phone.goto(address)
  return phone
}

async function photograph(phone: Page) {
  await phone.evaluate(waitForContent)
  return phone.screenshot()
}

async function photographPages(browser: Browser, address: string) {
  const customer = await openPhone(browser, `${address}/?u=100000201&c=100000201&t=5&d=s1007`)
  await sendLogin(customer)
  await isOpen(customer, '/seriesDetailPage')
  const series = await photograph(customer)
  await tap(customer, '立刻预订')
  await isOpen(customer, '/choosePackagePage')
  const booking = await photograph(customer)
  await customer.goBack()
  await isOpen(customer, '/seriesDetailPage')
  await customer.goBack()
  await isOpen(customer, '/')
  const home = await photograph(customer)
  await tap(customer, '消息')
  await topPage(customer).getByRole('button', { name: '小鱼 双人半日' }).first().click()
  await isOpen(customer, '/chatPage')
  const chat = await photograph(customer)

  const photographer = await openPhone(browser, address)
  await logIn(photographer, '12000000201')
  await tap(photographer, '摄影计划')
  const plan = await photograph(photographer)
  return [home, series, booking, chat, plan]
}

/** Saves the picture at the top of README.md: five pages of the app, side by side. */
await build()
await withServer(async (address, browser) => {
  const pictures = await photographPages(browser, address)
  const board = await browser.newPage({ deviceScaleFactor })
  const images = pictures.map((picture) => `<img src="data:image/png;base64,${picture.toString('base64')}">`)
  await board.setContent(`<!doctype html><style>
    body { display: flex; gap: 30px; width: max-content; margin: 0; padding: 20px }
    img { width: 375px; border-radius: 32px; outline: 2px solid #b5b2ad }
  </style>${images.join('')}`)
  await sharp(await board.locator('body').screenshot({ omitBackground: true }))
    .webp()
    .toFile(file)
})
console.log(`Saved ${file}`)
process.exit()

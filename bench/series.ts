import type { Page } from 'playwright'
import type { Figure } from './Figure.ts'
import { withServer } from './withServer.ts'

const pageSize = 20
const all = 2000

const photo = (place: number) => ({
  img_url: `files/wall/${place}.jpg`,
  width: String(720 + (place % 5) * 240),
  height: String(1440 - (place % 7) * 120),
})

const onePixel = Buffer.from('R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==', 'base64')

/** A photo wall longer than any of the demo data, with pictures that cost nothing. */
async function serveLongWall(page: Page) {
  await page.route('**/works/series_wall/**', (route) => {
    const begin = Number(new URL(route.request().url()).searchParams.get('range_begin'))
    const left = Math.max(0, Math.min(pageSize, all - begin))
    return route.fulfill({
      json: { ret: '90', data: Array.from({ length: left }, (_, place) => photo(begin + place)) },
    })
  })
  await page.route('**/files/**', (route) => route.fulfill({ body: onePixel, contentType: 'image/gif' }))
}

/** Scrolls on until the wall has come as far as a photo. It may be further: it loads ahead. */
const scrollTo = (page: Page, place: number) =>
  page.evaluate(async (wanted) => {
    const tiles = '[aria-label$=张照片]'
    let scroller = document.querySelector(tiles) as HTMLElement
    while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement as HTMLElement
    while (
      ![...document.querySelectorAll(tiles)].some((tile) => Number(tile.ariaLabel?.replace(/\D/g, '')) >= wanted)
    ) {
      scroller.scrollTop = scroller.scrollHeight
      // A page of the wall may fail on a busy machine, and waits for a tap then.
      const retry = [...document.querySelectorAll('button')].find(({ textContent }) =>
        textContent?.startsWith('加载失败'),
      )
      retry?.click()
      await new Promise(requestAnimationFrame)
    }
  }, place)

/** Scrolling through the photo wall of a series: how much of it is in the page, and whether it gets slower. */
export function benchSeries(): Promise<Figure[]> {
  return withServer(async (address, browser) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await serveLongWall(page)
    await page.goto(`${address}/?t=5&d=s1007&c=100000201&u=100000301`)
    await page.getByRole('button', { name: '随便逛逛' }).click()
    await page.getByRole('tab', { name: '照片墙' }).click()
    const tiles = page.getByRole('button', { name: /^第\d+张照片$/ })
    await tiles.nth(9).waitFor()

    const session = await page.context().newCDPSession(page)
    await session.send('Performance.enable')
    const busyTime = async () => {
      const { metrics } = await session.send('Performance.getMetrics')
      return metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0
    }
    const start = await busyTime()
    let most = 0
    let first = Number.NaN
    for (let count = 2 * pageSize; count <= all; count += pageSize) {
      await scrollTo(page, count)
      most = Math.max(most, await tiles.count())
      if (count === all / 10) first = (await busyTime()) - start
    }
    return [
      { name: 'Tiles in the page of a wall of 2,000 photos', value: most, limit: 80, unit: '' },
      { name: 'Work for 2,000 photos, against 200', value: ((await busyTime()) - start) / first, limit: 15, unit: '×' },
    ]
  })
}
